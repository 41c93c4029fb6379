// The series panel: it keeps the series chosen, and shows nothing yet.
#include "race/screens/panels.h"

#include "app/scenes.h"
#include "race/programme/programme.h"

namespace RaceSeriesF {

void Start_Series(int region, int race, int series) {
    gSeriesRegion = region;
    gSelectSeries = series != 0 ? series : RaceF::gRaceSeries[region][race];
    gShowSeries = true;
    LoadingBoxF::PushShowBox("Series");
}

}  // namespace RaceSeriesF
