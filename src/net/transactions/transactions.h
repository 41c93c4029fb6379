// The parts that the transactions in this folder have of their own. The code table says which belong together, and
// net/transaction.h what each must do.
#pragma once
#include "net/transaction.h"

namespace NetProcessF {

// account.cpp: login, recovery, passwords, social account
Payload UserLogin, UserRecover, UserChangePassword, UserFacebookLogin;
Result Result_UserLogin, Result_UserRecover, Result_UserChangePassword, Result_UserFacebookLogin;
Result Result_UserFacebookLogout;
Refusal Refused_UserLogin, Refused_UserRecover, Refused_UserChangePassword, Refused_UserFacebookLogin;
Ending Ended_UserLogin;

// regions.cpp: regions, chat rooms, server location; the tables of a region's races, and its Lumars
Payload UserChangeRegion, UserOpenRegion, UserChangeRoom, UserChangeServerLocal, RaceList, HorseInfo;
Result Result_UserChangeRegion, Result_UserOpenRegion, Result_UserRoomList, Result_UserChangeRoom;
Result Result_UserChangeServerLocal, Result_RaceList, Result_HorseInfo;

// balances.cpp: exchanges, portrait points, trophies, fragments
Payload UserRecoverActionPoint, UserCoinToItem, UserGoldTransfer, UserCoinToCredits, UserExchangeItem, UserHorsePart;
Result Result_UserRecoverActionPoint, Result_UserCoinToItem, Result_UserGoldTransfer, Result_UserCoinToCredits;
Result Result_UserAdvToCoin, Result_UserExchangeItem, Result_UserUpdateGirlPoint, Result_UserFullWin;
Result Result_UserHorsePart;
Refusal Refused_UserRecoverActionPoint, Refused_UserCoinToItem, Refused_UserGoldTransfer, Refused_UserCoinToCredits;
Refusal Refused_UserAdvToCoin, Refused_UserUpdateGirlPoint, Refused_UserHorsePart;

// events.cpp: missions, events, banners, the daily gift
Payload UserAllEvents, UserGetEventsGift, UserDailyGift;
Result Result_UserAllEvents, Result_UserGetEventsGift, Result_UserDailyGift, Result_UserEventsValue;
Refusal Refused_UserGetEventsGift, Refused_UserDailyGift;
Ending Ended_UserAllEvents;

}  // namespace NetProcessF
