// Who has become a legend, and who may.
#include "world/legends.h"

#include "world/account.h"
#include "world/recruits.h"

namespace server {

void columns(Row& row, Legend& l) {
    row(l.id, l.region, l.grade, l.name, l.skin, l.hair, l.international, l.g1, l.seasonCups, l.worldCups);
}

Legend legendOf(const Lumar& lumar) {
    Legend legend{.id = lumar.id, .region = lumar.region, .grade = lumar.grade, .name = lumar.name};
    legend.skin = lumar.outfit[0];
    legend.hair = lumar.outfit[1];
    legend.international = lumar.career.all.wins[International];
    legend.g1 = lumar.career.all.wins[G1];
    return legend;
}

void firstLegends(Account& account) {
    constexpr struct { int grade, international, g1, seasonCups, worldCups; } past[] = {
        {10, 4, 12, 5, 2}, {9, 1, 9, 1, 1}, {9, 0, 7, 2, 0}, {8, 2, 5, 0, 3}, {7, 0, 3, 0, 0}};
    int region = 0;
    for (const auto& each : past) {
        Lumar lumar = newcomer(account.id, SSR, ++region);
        lumar.id = account.newLumarId();
        Legend& legend = account.legends.emplace_back(legendOf(lumar));
        legend.grade = each.grade;
        legend.international = each.international;
        legend.g1 = each.g1;
        legend.seasonCups = each.seasonCups;
        legend.worldCups = each.worldCups;
    }
}

}  // namespace server
