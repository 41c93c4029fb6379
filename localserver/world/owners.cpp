// Makes the other owners.
#include "world/owners.h"

#include "world/chance.h"
#include "world/life.h"

#include <algorithm>
#include <iterator>

namespace server {
namespace {

constexpr std::int64_t firstId = 100'000'001; // nine digits as players have, below the first of theirs
constexpr std::int64_t computerId = 1;        // as its Lumars know it
constexpr int stableSize = 12;
constexpr std::time_t lifeSoFar = 2400 * day;   // in which an owner's figures were gathered

struct Name {
    int language;
    const char* text;
};
constexpr Name names[] = {
    {1, "林曉彤"}, {2, "Hannah Pike"},  {3, "王思远"}, {4, "さくら"}, {5, "Lucia Vega"},   {1, "陳大文"},
    {2, "Old Tom"},       {3, "李小桃"}, {4, "けんじ"},   {5, "Mateo Ruiz"},   {1, "黃小熊"}, {2, "Priya N."},
    {3, "小马达"},   {4, "みさき"}, {5, "Sofia"},        {1, "輝記士多"}, {2, "Stablemate"},   {3, "赵云飞"},
    {4, "たくみ"},   {5, "Don Anselmo"},  {1, "阿欣"}, {2, "Oliver Wren"},  {3, "孙小跑"}, {4, "ゆうと"},
    {5, "Camila Soto"},   {1, "梁朝陽"}, {2, "Marigold"},     {3, "周末骑士"}, {4, "あおい"}, {5, "El Relincho"},
    {1, "何家馬房"}, {2, "Jack Hazel"},   {3, "吴晓"}, {4, "はなび"},   {5, "Diego Mora"},   {1, "蘇珊"},
    {2, "Nightowl"},      {3, "郑和风"}, {4, "りく"},   {5, "Valentina"},    {1, "葉小馬"}, {2, "Ruth Ellery"},
    {3, "冯小雨"},   {4, "こはる"}, {5, "Bruno Salas"},  {1, "老歌迷"}, {2, "Sammy Sixpence"}, {3, "草原之星"},
    {4, "そうた"},   {5, "Paloma"},       {1, "方圓"}, {2, "Ingrid Holm"},  {3, "踏雪"}, {4, "つばき"},
    {5, "Rafa Gil"},      {1, "謝天謝地"}, {2, "Clover Lane"},  {3, "唐三彩"}, {4, "だいち"}, {5, "Ines Prado"},
    {1, "余生"}, {2, "Bertie Moss"},  {3, "咚咚锵"}, {4, "ひまり"},   {5, "Tio Carlos"},   {1, "阿潘"},
    {2, "Furlong Fay"},   {3, "袁梦"}, {4, "れん"},     {5, "Alma Rey"},     {1, "鍾意跑"}, {2, "Kit Fernley"},
    {3, "白马过溪"}, {4, "なぎさ"}, {5, "Hugo Cerezo"},  {1, "小滿"}, {2, "Dot Larkin"},   {3, "青青草"},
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
        owner.stable.push_back(makeLumar(id, number * stableSize + i, 5 + i * 3 / lumars * 2 + draw(0, 1), character));
        owner.stable.back().id = id * lumarsOfOwner + i + 1;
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
        for (int i = 0; i < int(std::size(names)); ++i) made.push_back(makeOwner(firstId + i, names[i], i, stableSize));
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
        Owner made = makeOwner(computerId, {2, "Computer"}, 0, 192);   // many of each kind: most of a field are its
        made.id = 0;
        return made;
    }();
    return owner;
}

std::size_t placeOf(const Lumar& lumar) {
    const std::int64_t owner = lumar.id / lumarsOfOwner, number = lumar.id % lumarsOfOwner - 1;
    return std::size_t((owner == computerId ? std::ssize(names) : owner - firstId) * stableSize + number);
}

const Today& asOf(const Lumar& lumar, Race race) {
    struct Life : Today {
        int racesInTenDays = 0, diligence = 0, atFirst = 0;   // follow from who she is
        std::int64_t career = -1;
        int races = 0;
    };
    static std::vector<Life> lives(std::size(names) * stableSize + computer().stable.size());
    Life& life = lives[placeOf(lumar)];
    if (life.racesInTenDays == 0) {
        Dice draw{lumar.id, 9};
        life.racesInTenDays = draw(8, 40);
        life.diligence = draw(46, 97);
        life.atFirst = draw(0, lumar.careerRaces);
    }
    const std::int64_t races = life.atFirst + (startOf(race) - firstBlock) / day * life.racesInTenDays / 10;
    const std::int64_t career = races / lumar.careerRaces;
    const int inCareer = int(races % lumar.careerRaces);
    if (life.career == career && life.races == inCareer) return life;
    if (life.career != career || life.races > inCareer) {
        life.lumar = lumar;
        life.career = career;
        life.races = 0;
    }
    for (; life.races < inCareer; ++life.races) {
        Dice day{lumar.id, career, life.races};
        const RaceTerms* run = &anyRace(day);
        for (int tries = 0; tries < 20 && !lumar.suits(*run); ++tries) run = &anyRace(day);
        const int place = day(1, run->runners);
        life.lumar.career.add(2, *run, place, place <= 3 ? run->prize[place - 1] : 0);
        trainAndRace(life.lumar, *run, place, life.diligence);
    }
    Dice board{lumar.id, career, inCareer, 1};
    for (char& cell : life.lumar.board) {
        const char first = board(1, 100) <= life.diligence ? 'A' : '1';
        cell = char(first + board(0, 4));
    }
    life.condition = life.lumar.condition();
    return life;
}

const Owner* findOwner(std::int64_t id) {
    const bool isOwner = id >= firstId && id < firstId + std::int64_t(owners().size());
    return isOwner ? &owners()[std::size_t(id - firstId)] : nullptr;
}

}  // namespace server
