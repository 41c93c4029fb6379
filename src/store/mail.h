// The mail kept on the phone: an index of the mail numbers and a record for each mail. The rows (social/mail.h) are the
// truth while the game runs; whoever changes one writes it through and sets gNeedSaveData.
#pragma once

namespace SaveDataF {

void getMailSystemList();               // the index: rows anew with only their numbers, and the last mail numbers
void SaveMailSystemList();
void getMailSystemDetail(int row);      // the rest of a row; nothing changes when it was never stored or is damaged
void SaveMailSystemDetail(int row);
void DeleteMailSystemDetail(int row);   // before the row itself goes

}  // namespace SaveDataF
