// The Lumar who leaves the stable with a request: for the stud farm, as a legend, or for good.
#pragma once
#include "state/records.h"

#include <string>

namespace NetProcessF {

void sendLeaving(PubF::RecordWriter& own);   // who is selected when the request is built
int leavingRow();                            // of the roster; 0 when she isn't there any more
std::string removeLeaving();                 // her name, for a notice
void leavingIsEntered();                     // a refusal: she is entered in the race that it names

}  // namespace NetProcessF
