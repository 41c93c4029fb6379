// The series panel: it keeps the series chosen, and shows nothing yet.
#include "race/panels.h"

#include "programme/programme.h"
#include "screen/scenes.h"

namespace RaceSeriesF {

void Start_Series(int region, int race, int series) {
    gSeriesRegion = region;
    gSelectSeries = series != 0 ? series : RaceF::gRaceSeries[region][race];
    gShowSeries = true;
    LoadingBoxF::PushShowBox("Series");
}

}  // namespace RaceSeriesF
