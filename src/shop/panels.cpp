// Panels that don't exist yet: their buttons say that they are coming.
#include "shop/panels.h"

#include "app/dialogs.h"
#include "text/txtf.h"

namespace {
void notOpenYet() { MsgBoxF::Start_MsgBox(TxtF::getMsg("Func_Comesoon"), MsgBoxF::MsgBox::Notice); }
}  // namespace

void RecoverAPF::Start_RecoverAP() { notOpenYet(); }
void GetCreditsF::Start_GetCredits() { notOpenYet(); }
void NewShopF::Start_NewShop(int) { notOpenYet(); }
void MissionF::Start_Mission() { notOpenYet(); }
