// Services of the shop and reward panels.
#include "shop/requests.h"

#include "engine/device.h"
#include "engine/settings.h"
#include "state/offers.h"
#include "state/records.h"

namespace MissionF {

void SortMissionhList() {
    List<std::string> keys;
    for (const std::string& key : PubF::gEVT_SortStr) keys.push_back(key);
    const std::vector<int> order = PubF::SortArray_String(keys, 1);
    for (int place = 0; place < int(order.size()); ++place) PubF::gEVT_SortNo[place] = order[std::size_t(place)];
}

}  // namespace MissionF

namespace AdmobF {

void Admob_init() {
    engine::services::adsInit({}, {}, {});
    const std::string& unit = gAdmobAndroidRewardID;
    engine::services::adsLoad(unit.empty() ? engine::setting("advert_unit") : unit);
}

}  // namespace AdmobF
