// Where the hub leads: the scenes and panels of other fields that its controls open, in one table (ways.cpp).
#pragma once

namespace MainScrF {

enum class Way {
    Workshop,
    Recruitment,
    Shop,              // its special offers
    OneTimeOffer,      // renews the shop's offers; the hub then shows the one of its own (hub/offer.h)
    Timetable,         // the race list
    RaceEntry,         // the race list for the selected Lumar
    DailyGift,
    Ranking,
    Chat,
    Mail,
    Profile,
    count
};

bool isOpen(Way way);    // it exists: what the hub would open by itself stays away until then
void go(Way way);        // by a control: says that it is coming where it doesn't exist yet

}  // namespace MainScrF
