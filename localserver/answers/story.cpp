// Single races, which are decided at once, and the stories made of them.
#include "answers/blocks.h"
#include "answers/race_blocks.h"
#include "world/life.h"

#include <algorithm>

namespace server {
namespace {

constexpr int timer = 15;                                 // the item that lets a missed race be run again

// A refusal that brings the story as it stands.
Record storyRefusal(int reason, const Story& story) { return refusal(reason).add(story.races, story.result()); }

void addSingleRunner(Record& reply, const Runner& r, const RaceTerms& race) {
    const Lumar& l = r.lumar;
    const Figures& all = l.career.all;
    reply.add(r.number, r.owner, l.id, r.stall, r.place, r.margin).text(l.name).add(all.races());   // 0
    reply.add(r.speed, r.speed - 30, r.reserve);                                    //  8
    for (const int value : r.adjust) reply.add(value);                              // 11
    reply.add(r.strategy.digits());                                                 // 15
    addShape(reply, r);                                                             // 16
    addOutfit(reply, l);                                                            // 29
    reply.add(l.lines(), r.favourite, l.region, l.picture, l.grade, l.cardClass, l.advanced);   // 44
    reply.add(skillList(l, race), 0, all.wins[International], all.wins[G1]);        // 51
}

Record singleRace(Context& context, const Request& request, Account& account) {
    const int group = int(request.number("group")), number = int(request.number("race"));
    const bool ofStory = request.number("story") > 0;
    Lumar* lumar = account.lumar(request.number("Lumar"));
    if (!lumar) return unknownLumar();
    Story& story = lumar->story;
    RaceTerms race = terms(group, number);
    if (lumar->entered) return withLumar(context.now < closesAt(lumar->entered) ? 35 : 34, *lumar, context.now);
    if (!lumar->mayRace()) return withLumar(careerOver, *lumar, context.now);
    const Story::Next next = story.next();
    if (ofStory) {
        if (next.group == 0) return storyRefusal(32, story);
        if (story.missed) {
            const int left = storyRetries[story.chapter] - story.retries;
            return left > 0 ? storyRefusal(31, story) : storyRefusal(33, story).add(0);
        }
        if (next.group != group || next.number != number) return withLumar(1, *lumar, context.now);
        race = storyTerms(story, group, number);
    } else if (race.raceClass == G1 || race.raceClass == International) {
        return refusal(22);
    }
    if (account.balance[Credits] < race.fee) return tooLittle(account, Credits);
    if (!spendActionPoints(account, race.points, context.now)) return noActionPoints(44, account, context.now);
    context.world.book(account, Credits, -race.fee, "race entry");

    // A story begins against easy opponents.
    Card card = singleCard(account, *lumar, race, upcoming(context.now), ofStory ? 65 + 7 * story.chapter : 100);
    if (ofStory && account.tutorial.leads()) {
        comeThird(card, account);
        account.tutorial.step = Tutorial::Raced;
    }
    const auto own = std::ranges::find(card.runners, account.id, &Runner::owner);
    const int place = own->place;
    const int prize = place <= 3 ? race.prize[place - 1] : 0;
    Finished finished{card.terms, 1, account.region, upcoming(context.now), own->method, place, prize, ""};
    if (ofStory && story.isOpening()) finished.terms.raceClass = Ungraded;
    int outcome = 0;
    if (ofStory && place <= next.goal) {
        story.places += placeCode(place);
        outcome = ++story.passed == storyRaces ? 3 : 2;
        if (outcome == 3) finished.gift = story.reward();
    } else if (ofStory) {
        story.missed = true;
        outcome = 1;
    }
    finish(context.world, account, *lumar, finished);
    int mission = outcome == 3 && story.chapter == 1 ? count(account, Task::FirstStory) : 0;
    if (ofStory && place == 1 && finished.terms.raceClass == G3) mission |= count(account, Task::StoryG3);
    if (ofStory && place == 1 && finished.terms.raceClass == G2) mission |= count(account, Task::StoryG2);

    const Career& career = lumar->career;
    Record reply = success().add(account.balance[Coin], account.balance[Credits]);
    addActionPoints(reply, account, context.now);                                   //  2
    reply.add(place, 0, finished.credits, finished.gift);                           //  4: coin, credits and items won
    addLifetime(reply, account);                                                    //  8
    reply.zeros(2);                                                                 // 18: no step of the tutorial
    addAbilities(reply, *lumar);                                                    // 20
    reply.add(lumar->condition());                                                  // 32
    for (const int value : lumar->skill) reply.add(value);
    reply.add(lumar->boards, lumar->board, lumar->condition());                     // 41
    reply.add(career.all.races());                                                  // 44
    addFigures(reply, career.all);                                                  // 45
    addSingleFigures(reply, career.single);                                         // 54
    addSeason(reply, *lumar);                                                       // 63
    reply.add(career.results, trophyList(*lumar));                                  // 75
    reply.add(story.chapter, story.races, story.result(), outcome);                 // 77
    reply.add(mission, 0);                                                          // 81: no hint
    reply.add(weather(account.region, upcoming(context.now)));                      // 83
    reply.count(std::int64_t(card.runners.size()));
    for (const Runner& runner : card.runners) addSingleRunner(reply, runner, card.terms);
    return reply;
}

// The race is decided; a strategy only changes how she runs it. She keeps the running method.
Record singleStrategy(Context& context, const Request& request, Account& account) {
    constexpr int price = 5;                              // action points
    Lumar* lumar = account.lumar(request.number("Lumar"));
    if (!lumar) return unknownLumar();
    if (!spendActionPoints(account, price, context.now)) return noActionPoints(4, account, context.now);
    const Strategy told = strategyIn(request);
    Runner runner;
    runner.adjust = {140, 140, 140, 2};
    instruct(runner, told);
    Record reply = success();
    addActionPoints(reply, account, context.now);
    if (told.method) changeMethod(*lumar, told.method);
    reply.add(lumar->style, 600 + 40 * lumar->style);
    reply.add(runner.adjust[0], runner.adjust[2], runner.adjust[3]);
    for (std::size_t skill = 4; skill < lumar->skill.size(); ++skill) reply.add(lumar->skill[skill]);
    return reply.add(told.digits());
}

// What is done already is told again: the answer may have been lost.
Record retry(Context&, const Request& request, Account& account) {
    Lumar* lumar = account.lumar(request.number("Lumar"));
    if (!lumar) return unknownLumar();
    if (lumar->story.missed) {
        if (lumar->story.retries >= storyRetries[lumar->story.chapter]) return refusal(0);
        if (account.items[timer] < 1) return refusal(2).add(account.items[timer]);
        --account.items[timer];
        ++lumar->story.retries;
        lumar->story.missed = false;
    }
    return success().add(account.items[timer], lumar->story.result());
}

Record nextChapter(Context&, const Request& request, Account& account) {
    Lumar* lumar = account.lumar(request.number("Lumar"));
    if (!lumar) return unknownLumar();
    if (lumar->story.passed == storyRaces) {
        const int chapter = lumar->story.chapter + 1;
        if (chapter > storyChapters || lumar->grade < storyStars[chapter]) return refusal(1);
        lumar->story = makeStory(*lumar, chapter);
    }
    return success().add(lumar->story.chapter, lumar->story.races, lumar->story.result());
}

}  // namespace

const Family storyAnswers = {
    {"H14", Port::Other, retry, "vfldupknR", {lumarId}},
    {"H19", Port::Other, nextChapter, "vldupknR", {lumarId}},
    {"R05S", Port::Race, singleStrategy, "fvlduprrrrrrrrrrrkn",
     {lumarId, parameter("place", 1, 20), parameter("skill 5", 0, 9999), parameter("skill 6", 0, 9999),
      parameter("skill 7", 0, 9999), parameter("skill 8", 0, 9999), parameter("method before", 0, 4),
      parameter("method", 0, 4), parameter("first 100 m", 0, 2), parameter("last 800 m", 0, 2),
      parameter("lane", 0, 3)}},
    {"W02", Port::Race, singleRace, "fvlduprrrrrkn",
     {parameter("block or group", 1, largest), parameter("group", 1, 5), parameter("race", 1, racesInBlock),
      parameter("story", 0, storyChapters), lumarId}},
};

}  // namespace server
