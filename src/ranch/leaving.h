// The Lumar who leaves the stable with a request (net/reply_records.h): for the stud farm, as a legend, or for good.
#pragma once
#include <string>

namespace NetProcessF {

std::string removeLeaving();                 // her name, for a notice
void leavingIsEntered();                     // a refusal: she is entered in the race that it names

}  // namespace NetProcessF
