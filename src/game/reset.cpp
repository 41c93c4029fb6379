// Forgetting what was fetched. Each topic forgets its own; these lists name them all.
#include "game/reset.h"

#include "gui/composition.h"
#include "hub/polling.h"
#include "hub/requests.h"
#include "net/process.h"
#include "programme/entry.h"
#include "programme/programme.h"
#include "race/medals_races.h"
#include "race/race_card.h"
#include "race/race_list.h"
#include "ranch/breeding.h"
#include "ranch/legend.h"
#include "ranch/ranch.h"
#include "records/ranking.h"
#include "shop/packages.h"
#include "social/chat.h"
#include "social/friends.h"
#include "social/gifts.h"
#include "social/mail.h"
#include "social/syndicate.h"
#include "state/account.h"
#include "state/offers.h"
#include "state/region.h"
#include "state/roster.h"

namespace LoginScrF {
namespace {

constexpr void (*regionTopics[])() = {
    MainScrF::ClearHorseInfo,
    BreedF::ClearBornHorseList,
    RanchF::ClearRanchList,
    PubF::resetRegion,
    [] { RaceF::gRAW_RefreshTime.clear(); },
    ChatF::leaveRoom,
    RaceCardF::forgetCard,
    RecordF::leaveRegion,
    [] { NewShopF::gPKS_RefreshTime.clear(); },
};
// The account itself first: what others keep of it is built anew from its fields.
constexpr void (*accountTopics[])() = {
    PubF::resetAccount,
    MainScrF::clearRequests,
    MainScrF::forgetFailures,
    LegHorseF::ClearLegHorseList,
    ChatF::leaveAccount,
    MailF::leaveAccount,
    GiftF::ClearUserGift,
    UserGroupF::ClearUserGroupData,
    FriendF::leaveAccount,
    RaceF::ClearRaceList,
    RaceF::forgetMedalsRaces,
    [] { RaceListF::gShowStoryTitle = true; },
    RecordF::leaveAccount,
    PubF::Reset_Texture,
};

}  // namespace

void ResetData_ChangeRegion() {
    for (const auto reset : regionTopics) reset();
}

void ResetAllData() {
    ResetData_ChangeRegion();
    for (const auto reset : accountTopics) reset();
}

}  // namespace LoginScrF

// Whatever a booking can change and no login brings.
void NetProcessF::expireLists() {
    PubF::gRanchListConnected = PubF::gBornHorseListConnected = PubF::gLegHorseListConnected = false;
    PubF::gUserGiftConnected = false;
    PubF::gUserEventValueGet = 1;
    FriendF::gFriendListUpdateTime = 0;
    UserGroupF::gGroup_UpdateTime = 0;
    UserGroupF::gGroupInfo_InviteMemberRefresh = UserGroupF::gGroupInfo_GroupMemberRefresh = false;
}
