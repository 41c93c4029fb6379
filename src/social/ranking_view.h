// The rankings that the chat and the syndicate screen show. They belong to the records, a floor above, so the game hands
// them over (game/ranking_views.cpp).
#pragma once

struct RankingView {
    void (*open)();
    void (*draw)();
    void (*release)();                       // its buttons
};

namespace ChatF {
extern const RankingView roomRecord;         // the best of the room, lying over the chat
}
namespace UserGroupF {
extern const RankingView syndicateRanking;   // of all syndicates
}
