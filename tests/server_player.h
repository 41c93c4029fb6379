// A player of the local server without a game or a network: knows the world by its answers alone.
#pragma once
#include "answers.h"
#include "state/roster.h"
#include "world/chance.h"
#include "world/programme.h"

#include <algorithm>
#include <array>
#include <cstdlib>
#include <ctime>
#include <limits>
#include <string>
#include <string_view>
#include <vector>

struct ServerPlayer {
    // A Lumar as a record of the stable tells of her.
    struct Seen {
        std::string id, name, board;
        int region, boards, growthBoards, racesAllowed, races, level, turf, dirt, style, condition, character, grade, cardClass, advanced;
        server::Race entered;
        std::array<int, 5> ability, most;
        std::array<int, 4> distance;
        std::array<int, 8> skill;
        bool grows() const { return boards < growthBoards; }
        int openCells() const { return int(std::ranges::count_if(board, [](char cell) { return cell < 'A'; })); }
    };
    using Reply = std::vector<std::string>;

    ServerPlayer(server::World& itsWorld, std::time_t& clock) : world(itsWorld), now(clock) {}

    server::World& world;
    std::time_t& now;
    std::string id = "0", password, loginCode, violation;
    int turn = std::numeric_limits<int>::max();   // how many races may be counted before others are answered
    int turns = 0;                                // that the last answer took

    // The reply from its status on. Parameters are those that are the transaction's own.
    Reply ask(std::string_view code, const std::vector<std::string>& parameters = {}) {
        const server::Transaction* transaction = server::findTransaction(code);
        std::vector<std::string> fields{std::string(code)};
        auto next = parameters.begin();
        transactionNumber = transactionNumber % 998 + 1;
        for (const server::Field& field : transaction->fields) fields.push_back(standard(field.kind, next));
        if (std::ranges::count(transaction->fields, server::Field::CheckKey, &server::Field::kind) == 0) {
            fields.insert(fields.end(), {"Key", "2026/03/21 10:00:00"});
        }
        server::Request request;
        request.code = code;
        violation = request.read(fields, transaction->fields);
        if (!violation.empty()) return {"violation", violation};
        for (turns = 1;; ++turns) {
            server::Context context{world, addresses, now, false, [left = turn]() mutable { return left-- > 0; }};
            const server::Record answer = server::answer(context, *transaction, request, violation);
            if (context.unfinished) continue;
            Reply reply;
            server::split(answer.data(), reply);
            return reply;
        }
    }
    std::string refusal(std::string_view code, const std::vector<std::string>& parameters) {   // "" for none
        const Reply reply = ask(code, parameters);
        return reply[0] == "E" ? reply[1] : reply[0];
    }

    void logIn(const std::string& name) {
        const Reply reply = ask("U01", {"2", "English", id == "0" ? name : "", "Phone", "phone of " + name});
        const std::size_t first = 1;
        id = reply.at(first + 19);
        password = reply.at(first + 21);
        loginCode = reply.at(first + 22);
    }

    std::vector<Seen> stable() {
        std::vector<Seen> all;
        for (std::string page = "0"; all.empty() || page != "0";) {
            const Reply reply = ask("H01", {page, "4000"});
            constexpr std::size_t head = 4, length = MainScrF::horseRecordFields;
            for (std::size_t at = head; at + length <= reply.size(); at += length) all.push_back(read(reply, at));
            if (reply.size() < head + length) break;
            page = reply[3];
        }
        return all;
    }
    Seen lumar(const std::string& wanted) {
        for (const Seen& each : stable()) {
            if (each.id == wanted) return each;
        }
        return {};
    }

private:
    server::Addresses addresses;
    int transactionNumber = 0;

    std::string standard(server::Field::Kind kind, std::vector<std::string>::const_iterator& next) const {
        using server::Field;
        switch (kind) {
        case Field::Filler: return "ab";
        case Field::Version: return "1.32";
        case Field::Language:
        case Field::DeviceType: return "2";
        case Field::UserId: return id;
        case Field::Password: return password;
        case Field::LoginCode: return loginCode;
        case Field::TransactionNumber: return std::to_string(transactionNumber);
        case Field::CheckKey: return "Key";
        case Field::RequestTime: return "2026/03/21 10:00:00";
        default: return *next++;
        }
    }
    static Seen read(const Reply& reply, std::size_t at) {
        const auto number = [&](std::size_t field) { return std::atoi(reply[at + field].c_str()); };
        Seen l{};
        l.id = reply[at];
        l.name = reply[at + 2];
        l.board = reply[at + 57];
        l.region = number(1);
        l.entered = number(5) ? server::raceOf(number(4), number(5)) : 0;
        l.growthBoards = number(8), l.boards = number(9);
        l.racesAllowed = number(12), l.races = number(13);
        for (std::size_t i = 0; i < 5; ++i) l.ability[i] = number(15 + i), l.most[i] = number(20 + i);
        l.turf = number(25), l.dirt = number(26), l.level = number(27);
        for (std::size_t i = 0; i < 4; ++i) l.distance[i] = number(28 + i);
        l.style = number(32), l.condition = number(33);
        for (std::size_t i = 0; i < 8; ++i) l.skill[i] = number(34 + i);
        l.character = number(61), l.grade = number(63), l.cardClass = number(64), l.advanced = number(65);
        return l;
    }
};
