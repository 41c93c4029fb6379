// The training board.
#include "answers/blocks.h"
#include "world/life.h"

#include <algorithm>

namespace server {
namespace {

constexpr int newBoardWait = 600;                         // seconds; the game shows minutes and seconds only

Record trainLumar(Context& context, const Request& request, Account& account) {
    Lumar* lumar = account.lumar(request.number("Lumar"));
    if (!lumar) return unknownLumar();
    if (lumar->entered && context.now >= closesAt(lumar->entered)) {
        return refusal(2).add(blockOf(lumar->entered), numberOf(lumar->entered));
    }
    int mission = 0;
    if (request.number("kind") == 2) {                    // rest
        if (!context.world.book(account, Credits, -5, "rest")) return tooLittle(account, Credits);
        lumar->rested += 10;
    } else {
        // Where fewer cells are open, those: the player may look at an old board, after an answer was lost.
        const int cells = std::min(int(request.number("cells")), lumar->openCells());
        if (cells > 0 && !context.world.book(account, Credits, -cells, "training")) return tooLittle(account, Credits);
        for (int i = 0; i < cells; ++i) train(*lumar, account.tutorial.step == Tutorial::Recruited ? '1' : 0);
        if (cells > 0 && lumar->openCells() == 0) {
            lumar->boardFrom = context.now + newBoardWait;
            mission = count(account, Task::Training);
        }
    }
    Record reply = success().add(account.balance[Credits], lumar->ceiling());   // and the ceiling of all abilities
    for (const int value : lumar->ability) reply.add(value);
    for (const int value : lumar->most) reply.add(value);
    reply.add(lumar->level(), lumar->condition(), lumar->board, "", lumar->condition());
    reply.add(1, secondsLeft(lumar->boardFrom, context.now));       // she was fit; until a new board
    return reply.add(stepAfterTraining(account, *lumar), mission);
}

Record changeBoard(Context& context, const Request& request, Account& account) {
    Lumar* lumar = account.lumar(request.number("Lumar"));
    if (!lumar) return unknownLumar();
    if (lumar->openCells() == 0) return refusal(1).add(lumar->board);
    if (!spendActionPoints(account, 1, context.now)) {
        Record reply = refusal(2);
        addActionPoints(reply, account, context.now);
        return reply;
    }
    changeBoard(*lumar, request.text("locks"));
    Record reply = success();
    addActionPoints(reply, account, context.now);
    return reply.add(stepAfterNewBoard(account), lumar->board, count(account, Task::Board));
}

Record nextBoard(Context& context, const Request& request, Account& account) {
    Lumar* lumar = account.lumar(request.number("Lumar"));
    if (!lumar) return unknownLumar();
    if (context.now < lumar->boardFrom) return refusal(1);
    if (lumar->openCells() == 0) beginBoard(*lumar);      // else it has begun, and the answer was lost
    return success().add(lumar->board, lumar->condition(), lumar->boards);
}

}  // namespace

const Family trainingAnswers = {
    {"H02", Port::Training, trainLumar, "vldupknR", {lumarId, parameter("kind", 1, 2), parameter("cells", 1, 4)}},
    {"H11", Port::Other, changeBoard, "vfldupknR", {lumarId, plain("locks", 49)}},
    {"H18", Port::Other, nextBoard, "vldupknR", {lumarId}},
};

}  // namespace server
