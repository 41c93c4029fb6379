// The social network.
#include "social/network.h"

#include "engine/clock.h"
#include "engine/device.h"
#include "engine/settings.h"
#include "screen/dialogs.h"
#include "social/recovery.h"
#include "state/account.h"
#include "state/tables.h"

#include <algorithm>
#include <cctype>

using namespace New_ResultLogger;

namespace New_ResultLogger {

void logObject(const Result& result, const std::vector<Result>* data) {
    gRLCount = 0;
    gRLStr.clear();
    const auto value = [](const Result& from, const char* name) {
        const auto found = from.find(name);
        return found == from.end() ? std::string() : found->second;
    };
    const auto write = [&](const char* name, const std::string& text) { gRLStr += std::string(name) + "~" + text + "~"; };
    if (data) {
        for (const Result& player : *data) {
            if (!player.contains("id") || !player.contains("installed")) continue;
            write("id", value(player, "id"));
            write("installed", value(player, "installed"));
            ++gRLCount;
        }
    } else if (!value(result, "id").empty()) {
        write("id", value(result, "id"));
        write("name", value(result, "name"));
        gRLCount = 1;
    }
}

}  // namespace New_ResultLogger

namespace FacebookF {
namespace {

bool triedAgain = false;

// It goes into requests and addresses: one with anything else in it counts as none.
std::string_view checkedId(std::string_view id) {
    const bool sound = std::ranges::all_of(id, [](unsigned char c) { return std::isalnum(c) != 0; });
    return sound ? id : std::string_view();
}

std::string_view idIn(std::string_view result) {
    constexpr std::string_view name = "user_id\":\"";
    const auto at = result.find("user_id");
    if (at == result.npos || at + name.size() > result.size()) return {};
    const auto end = result.find('"', at + name.size());
    return end == result.npos ? std::string_view() : checkedId(result.substr(at + name.size(), end - at - name.size()));
}

void giveUp() {
    gFBStatus = Idle;
    triedAgain = false;
    MsgBoxF::notice("Facebook_FacebookRecoverFailure");
}

}  // namespace

void Facebook_Init() {
    gFBStatus = Idle;
    triedAgain = false;
    if (gFBisInit) return engine::services::socialActivate();
    // The game stands still while the service's own pages cover it.
    engine::services::socialInit([](bool shown) { engine::clock::setTimeScale(shown ? 1 : 0); });
    engine::services::socialActivate();
    gFBisInit = true;
}

void FacebookRecover_Start() {
    gFBStatus = gFBisInit ? Waiting : NotReady;
    engine::services::socialLogin([](std::string_view user) {
        if (gFBStatus != Waiting && gFBStatus != NotReady) return;     // the player has gone on without it
        if (user.empty()) {
            gFBStatus = Failed;
            return;
        }
        gFBResultStr = "{\"user_id\":\"" + std::string(user) + "\"}";
        gFBStatus = Answered;
    });
}

void FacebookRecover_Process() {
    if (gFBStatus == Failed) return giveUp();
    if (gFBStatus != Answered) return;
    const std::string_view id = idIn(gFBResultStr);
    if (id.empty()) {
        if (triedAgain) return giveUp();
        triedAgain = true;
        return FacebookRecover_Start();
    }
    gFBMeID = LoginScrF::gRecoverFBID = id;
    LoginScrF::gRecoverUserID.clear();       // of an earlier try by password
    LoginScrF::gRecoverUserPWD.clear();
    gFBStatus = Idle;
    triedAgain = false;
    LoginScrF::recoverAccount();
}

// Pictures.

namespace {

struct Picture {
    std::string id;
    engine::Texture texture;
    PictureStatus status = Free;
};
Table<Picture, gNoofFBPicture + 1> pictures;
int next = 1;
bool queued = false;

void fetch(int slot) {
    Picture& picture = pictures[slot];
    picture.status = Loading;
    const std::string address = engine::setting("social_pictures") + "/" + picture.id + "/picture";
    engine::device::downloadPicture(address, [slot, id = picture.id](engine::Texture texture) {
        Picture& waiting = pictures[slot];
        if (waiting.id != id || waiting.status != Loading) return;     // another player has the slot now
        waiting.status = texture ? Loaded : NotLoaded;
        waiting.texture = std::move(texture);
    });
}

}  // namespace

int AddFacebookIDToList(std::string_view given) {
    const std::string_view id = checkedId(given);
    if (id.empty()) return 0;
    for (int slot = 1; slot <= gNoofFBPicture; ++slot) {
        if (pictures[slot].id == id) return slot;
    }
    const int slot = next;
    pictures[slot] = {std::string(id), {}, Queued};
    next = next % gNoofFBPicture + 1;
    queued = true;
    return slot;
}

void PrepareFacebookPhoto() {
    if (!queued) return;
    queued = false;
    for (int slot = 1; slot <= gNoofFBPicture; ++slot) {
        if (pictures[slot].status == Queued) fetch(slot);
    }
}

PictureStatus pictureStatus(int slot) { return pictures[slot].status; }
const engine::Texture& picture(int slot) { return pictures[slot].texture; }

}  // namespace FacebookF
