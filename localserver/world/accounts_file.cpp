// The accounts file: a row a line, with its topic and the account's id in front.
#include "world/world.h"

#include <sstream>

namespace server {
namespace {

// A topic has any number of rows in an account. A row that is read becomes its next one.
struct Topic {
    std::string_view name;
    std::size_t (*rows)(const Account&);
    void (*row)(Row&, Account&, std::size_t);
};

template <auto List>
constexpr Topic listOf(std::string_view name) {
    return {name, [](const Account& account) { return (account.*List).size(); },
            [](Row& row, Account& account, std::size_t number) {
                auto& list = account.*List;
                if (number >= list.size()) list.emplace_back();
                columns(row, list[number]);
            }};
}
// One row, for a member that isn't a list.
template <auto Member>
constexpr Topic rowOf(std::string_view name) {
    return {name, [](const Account&) { return std::size_t(1); },
            [](Row& row, Account& account, std::size_t) { columns(row, account.*Member); }};
}

constexpr Topic topics[] = {
    {"player", [](const Account&) { return std::size_t(1); },
     [](Row& row, Account& account, std::size_t) { columns(row, account); }},
    listOf<&Account::passwords>("password"),
    rowOf<&Account::recoveryPassword>("recovery"),
    rowOf<&Account::progress>("progress"),
    listOf<&Account::visits>("visit"),
    listOf<&Account::offers>("offer"),
    rowOf<&Account::tutorial>("tutorial"),
    listOf<&Account::stable>("lumar"),
    listOf<&Account::runs>("run"),
    listOf<&Account::results>("result"),
    listOf<&Account::former>("former lumar"),
    listOf<&Account::medals>("medals"),
    listOf<&Account::internationals>("international"),
    listOf<&Account::kings>("king"),
    rowOf<&Account::special>("special"),
    rowOf<&Account::stud>("stud"),
    listOf<&Account::breeders>("breeder"),
    listOf<&Account::descents>("descent"),
    listOf<&Account::letters>("letter"),
    listOf<&Account::gifts>("gift"),
    rowOf<&Account::post>("post"),
    rowOf<&Account::ranch>("ranch"),
    listOf<&Account::ranchLumars>("ranch lumar"),
    listOf<&Account::legends>("legend"),
    listOf<&Account::acquaintances>("acquaintance"),
    rowOf<&Account::circle>("circle"),
};

}  // namespace

std::string writeAccounts(const std::map<std::int64_t, Account>& accounts) {
    std::string text;
    for (const auto& [id, account] : accounts) {
        for (const Topic& topic : topics) {
            const std::size_t rows = topic.rows(account);
            for (std::size_t i = 0; i < rows; ++i) {
                Row row;
                topic.row(row, const_cast<Account&>(account), i);   // only reads it: the row is to be written
                if (!row.makesSense()) return {};
                text.append(topic.name).append("\t" + std::to_string(id) + "\t").append(row.line()) += '\n';
            }
        }
    }
    return text;
}

bool readAccounts(const std::string& text, std::map<std::int64_t, Account>& accounts) {
    std::istringstream in(text);
    for (std::string line; std::getline(in, line);) {
        const auto nameEnd = line.find('\t'), idEnd = line.find('\t', nameEnd + 1);
        if (nameEnd == line.npos || idEnd == line.npos) continue;
        const std::int64_t id = std::atoll(line.c_str() + nameEnd);
        for (const Topic& topic : topics) {
            if (id < 1 || topic.name != line.substr(0, nameEnd)) continue;
            Account& account = accounts[id];
            account.id = id;
            Row row(std::string_view(line).substr(idEnd + 1));
            topic.row(row, account, topic.rows(account));
            if (!row.makesSense()) return false;
        }
    }
    std::erase_if(accounts, [](const auto& each) { return each.second.name.empty(); });
    return true;
}

namespace {

constexpr std::string_view sumTopic = "sum\t";

std::string checksum(std::string_view text) {              // FNV-1a
    std::uint64_t sum = 14695981039346656037ull;
    for (const unsigned char byte : text) sum = (sum ^ byte) * 1099511628211ull;
    return std::to_string(sum);
}

}  // namespace

std::string withChecksum(const std::string& text) { return std::string(sumTopic) + checksum(text) + '\n' + text; }

bool takeChecksum(std::string& text) {
    if (!text.starts_with(sumTopic)) return text.starts_with(topics[0].name);      // an earlier server wrote none
    const std::size_t end = text.find('\n');
    if (end == text.npos) return false;
    const std::string sum = text.substr(sumTopic.size(), end - sumTopic.size());
    text.erase(0, end + 1);
    return sum == checksum(text);
}

}  // namespace server
