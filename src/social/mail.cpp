// The rows of the mail on the phone.
#include "social/mail.h"

#include "state/records.h"
#include "store/mail.h"

namespace MailF {

void SortMailSystem() {
    const std::vector<int> order = PubF::SortArray_String(gMASDateTime, 2);
    for (int place = 0; place < int(order.size()); ++place) gMASSortNo[place] = order[std::size_t(place)];
}

void LoadMailFromPP() {
    SaveDataF::getMailSystemList();
    for (int row = 1; row < gMASID.size(); ++row) SaveDataF::getMailSystemDetail(row);
    SortMailSystem();
}

}  // namespace MailF
