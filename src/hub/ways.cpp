// The hub's ways out.
#include "hub/ways.h"

#include "app/dialogs.h"
#include "app/scenes.h"
#include "race/screens/race_list.h"
#include "text/txtf.h"

#include <iterator>

namespace MainScrF {
namespace {

struct Row {
    Way way;
    void (*go)();
};
// Whoever brings a destination puts what opens it in place of its nullptr; nothing else of the hub changes.
constexpr Row ways[] = {
    {Way::Workshop, [] { LoadingBoxF::GoScene("Bag"); }},
    {Way::Recruitment, [] { LoadingBoxF::GoScene("BuyHorse"); }},
    {Way::Shop, nullptr},            // NewShopF::Start_NewShop(1)
    {Way::OneTimeOffer, nullptr},    // NewShopF::PreparePackageSell()
    {Way::Timetable, RaceListF::openFromHub},
    {Way::RaceEntry, RaceListF::openFromStable},
    {Way::DailyGift, nullptr},       // DailyGiftF::Start_DailyGift
    {Way::Ranking, nullptr},         // LoadingBoxF::GoScene("Record")
    {Way::Chat, nullptr},            // ChatF::Start_Chat(0)
    {Way::Mail, nullptr},            // the scene "Mail", or "M01" first
    {Way::Profile, nullptr},         // LoadingBoxF::GoScene("UserInfo")
};
static_assert(std::size(ways) == std::size_t(Way::count));

void (*wayTo(Way way))() {
    for (const Row& row : ways)
        if (row.way == way) return row.go;
    return nullptr;
}

}  // namespace

bool isOpen(Way way) { return wayTo(way) != nullptr; }

void go(Way way) {
    if (void (*const open)() = wayTo(way)) return open();
    MsgBoxF::Start_MsgBox(TxtF::getMsg("Func_Comesoon"), MsgBoxF::MsgBox::WithButtons, MsgBoxF::MsgBox::SocialPage);
}

}  // namespace MainScrF
