// Makes the other owners.
#include "world/owners.h"

#include "world/chance.h"
#include "world/life.h"

#include <algorithm>
#include <iterator>
#include <unordered_map>

namespace server {
namespace {

constexpr std::int64_t firstId = 100'000'001; // nine digits as players have, below the first of theirs
constexpr std::time_t lifeSoFar = 2400 * day;   // in which an owner's figures were gathered

struct Name {
    int language;
    const char* text;
};
constexpr Name names[] = {
    {1, "林曉彤"}, {2, "Hannah Pike"},  {3, "王思远"}, {4, "さくら"}, {5, "Lucia Vega"},   {1, "陳大文"},
    {2, "Old Tom"},       {3, "李梦"}, {4, "けんじ"},   {5, "Mateo Ruiz"},   {1, "黃小熊"}, {2, "Priya N."},
    {3, "小马哥"},   {4, "みさき"}, {5, "Sofia"},        {1, "麥記士多"}, {2, "StableGenius"}, {3, "赵云飞"},
    {4, "たくみ"},   {5, "Don Pablo"},    {1, "阿欣"}, {2, "Oliver Wren"},  {3, "孙悦"}, {4, "ゆうと"},
    {5, "Camila Soto"},   {1, "梁朝陽"}, {2, "Marigold"},     {3, "周末骑士"}, {4, "あおい"}, {5, "El Relincho"},
    {1, "何家馬房"}, {2, "Jack Rowan"},   {3, "吴晓"}, {4, "はなび"},   {5, "Diego Mora"},   {1, "蘇珊"},
    {2, "Nightowl"},      {3, "郑和风"}, {4, "りく"},   {5, "Valentina"},    {1, "葉問馬"}, {2, "Ruth Ellery"},
    {3, "冯小雨"},   {4, "こはる"}, {5, "Bruno Diaz"},   {1, "鄧麗君迷"}, {2, "Sammy Sixpence"}, {3, "草原之星"},
    {4, "そうた"},   {5, "Paloma"},       {1, "方圓"}, {2, "Ingrid Holm"},  {3, "韩雪"}, {4, "つばき"},
    {5, "Rafa Gil"},      {1, "謝天謝地"}, {2, "Clover Lane"},  {3, "唐三彩"}, {4, "だいち"}, {5, "Ines Prado"},
    {1, "余生"}, {2, "Bertie Moss"},  {3, "董小姐"}, {4, "ひまり"},   {5, "Tio Carlos"},   {1, "潘安"},
    {2, "Furlong Fay"},   {3, "袁梦"}, {4, "れん"},     {5, "Alma Rey"},     {1, "鍾意跑"}, {2, "Kit Marlow"},
    {3, "白马啸西"}, {4, "なぎさ"}, {5, "Hugo Leal"},    {1, "區區"}, {2, "Dot Larkin"},   {3, "青青草"},
    {4, "いつき"},   {5, "Nube Blanca"},
};

// Stars 5 and 6, 7 and 8, 9 and 10, and every distance: so everybody finds races of every kind.
Owner makeOwner(std::int64_t id, const Name& name, int number, int lumars) {
    Dice draw{id};
    Owner owner;
    owner.id = id;
    owner.name = name.text;
    owner.language = name.language;
    owner.portrait = draw(1, 30);
    owner.region = number % 5 + 1;
    owner.room = rooms[std::size_t(draw(0, int(std::size(rooms)) - 1))][0];
    owner.syndicate = draw(0, int(std::size(firstSyndicates)) - 1);
    for (int i = 0; i < lumars; ++i) {
        // Of the fifteen characters that are made for one of the four distances.
        const int one = (number * 13 + i) % 15, character = 20 * (one / 5) + 5 * (i % 4) + one % 5 + 1;
        owner.stable.push_back(makeLumar(id, number * 12 + i, 5 + i * 3 / lumars * 2 + draw(0, 1), character));
        owner.stable.back().id = id * 100'000 + i + 1;
    }
    // Some live for racing, most only look in now and then.
    const int zeal = draw(1, 10);
    owner.activity = zeal * zeal;
    const auto grow = [&](auto& sum, const auto& past) {
        for (std::size_t i = 0; i < sum.size(); ++i) sum[i] += 3 * owner.activity * past[i];
    };
    for (const Lumar& lumar : owner.stable) {
        grow(owner.figures.wins, lumar.career.all.wins);
        grow(owner.figures.places, lumar.career.all.places);
    }
    owner.topLumars = owner.activity / 8;
    return owner;
}

}  // namespace

const std::vector<Owner>& owners() {
    static const std::vector<Owner> all = [] {
        std::vector<Owner> made;
        for (int i = 0; i < int(std::size(names)); ++i) made.push_back(makeOwner(firstId + i, names[i], i, 12));
        return made;
    }();
    return all;
}

Figures lifetimeOf(const Owner& owner, std::time_t now) {
    Figures figures = owner.figures;
    const auto grow = [&](int& value) { value = int(value * std::max<std::time_t>(now - firstBlock, 0) / lifeSoFar); };
    for (int& wins : figures.wins) grow(wins);
    for (int& places : figures.places) grow(places);
    return figures;
}

const Owner& computer() {
    static const Owner owner = [] {
        Owner made = makeOwner(1, {2, "Computer"}, 0, 192);   // many of each kind: most of a field are its
        made.id = 0;
        return made;
    }();
    return owner;
}

const Lumar& asOf(const Lumar& lumar, Race race) {
    struct Life {
        std::int64_t career = -1;
        int races = 0;
        Lumar now;
    };
    static std::unordered_map<std::int64_t, Life> lives;      // by her id
    Dice draw{lumar.id, 9};
    const int racesInTenDays = draw(8, 40), diligence = draw(46, 97), atFirst = draw(0, lumar.careerRaces);
    const std::int64_t races = atFirst + (startOf(race) - firstBlock) / day * racesInTenDays / 10;
    const std::int64_t career = races / lumar.careerRaces;
    const int inCareer = int(races % lumar.careerRaces);
    Life& life = lives[lumar.id];
    if (life.career == career && life.races == inCareer) return life.now;
    if (life.career != career || life.races > inCareer) life = {career, 0, lumar};
    for (; life.races < inCareer; ++life.races) {
        Dice day{lumar.id, career, life.races};
        RaceTerms run = terms(day(1, 5), day(1, racesInBlock));
        for (int tries = 0; tries < 20 && !lumar.suits(run); ++tries) run = terms(day(1, 5), day(1, racesInBlock));
        const int place = day(1, run.runners);
        life.now.career.add(2, run, place, place <= 3 ? run.prize[place - 1] : 0);
        trainAndRace(life.now, run, place, diligence);
    }
    Dice board{lumar.id, career, inCareer, 1};
    for (char& cell : life.now.board) cell = char((board(1, 100) <= diligence ? 'A' : '1') + board(0, 4));
    return life.now;
}

const Owner* findOwner(std::int64_t id) {
    const bool isOwner = id >= firstId && id < firstId + std::int64_t(owners().size());
    return isOwner ? &owners()[std::size_t(id - firstId)] : nullptr;
}

}  // namespace server
