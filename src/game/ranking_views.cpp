// What the social screens show of the rankings.
#include "social/ranking_view.h"

#include "records/social_views.h"

constinit const RankingView ChatF::roomRecord{loadRoomRecord, drawRoomRecord, releaseRoomRecord};
constinit const RankingView UserGroupF::syndicateRanking{openRanking, drawRanking, releaseRanking};
