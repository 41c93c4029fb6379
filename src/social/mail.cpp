// The rows of the mail on the phone.
#include "social/mail.h"

#include "net/process.h"
#include "screen/dialogs.h"
#include "screen/scenes.h"
#include "state/account.h"
#include "state/records.h"
#include "store/mail.h"
#include "store/store.h"

using namespace PubF;

namespace MailF {
namespace {

void erase(int row) {
    SaveDataF::DeleteMailSystemDetail(row);
    tables::erase(mails, row);
}

void deleted() {
    gMailSystemArrNo = 0;
    SaveDataF::SaveMailSystemList();
    SaveDataF::gNeedSaveData = true;
    SortMailSystem();
}

}  // namespace

void SortMailSystem() {
    const std::vector<int> order = SortArray_String(gMASDateTime, 2);
    for (int place = 0; place < int(order.size()); ++place) gMASSortNo[place] = order[std::size_t(place)];
}

void LoadMailFromPP() {
    gMailSystemArrNo = 0;
    SaveDataF::getMailSystemList();
    for (int row = 1; row < gMASID.size(); ++row) SaveDataF::getMailSystemDetail(row);
    SortMailSystem();
}

void DeleteMailSystem(int row) {
    if (row < 1 || row >= gMASID.size()) return;
    erase(row);
    deleted();
}

void DeleteAllMailSystem() {
    const int before = gMASID.size();
    for (int row = before - 1; row >= 1; --row) {
        if (gMASType[row] == gMailScreen && gMASStatus[row] == 1) erase(row);
    }
    if (gMASID.size() == before) {
        gMailSystemArrNo = 0;
        return MsgBoxF::notice("Mail_NoReadMail");
    }
    deleted();
}

void openFromHub() {
    if (gConnectMail && gNewMail + gNewUserMail + gNewGroupMail < 1) {
        gMailScreen = SystemMail;
        return LoadingBoxF::GoScene("Mail");
    }
    if (gNewMail > 0) gMailDefaultScreen = SystemMail;
    else if (gNewUserMail > 0) gMailDefaultScreen = UserMail;
    gConnectMail = false;                    // the counts don't tell of letters whose page gets lost
    NetProcessF::raise("M01");
}

void write(std::string_view id, std::string_view name) {
    MsgBoxF::Start_InputBox(MsgBoxF::InputBox::PlayerMail, id, name, "");
    MsgBoxF::whenEntered([] { NetProcessF::raise("M03"); });
}

void leaveAccount() {
    ClearMailSystem();
    gConnectMail = false;
    gMailSystemArrNo = 0;
}

}  // namespace MailF
