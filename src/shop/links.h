// Ways out of the game: the system's browser and the social page.
#pragma once
#include <string_view>

namespace EtceteraF {
void ShowWeb(std::string_view address);
}

namespace FacebookF {
// In the service's own app by the page's id, or in the browser when no app has opened within a second.
void OpenFacebook(std::string_view address, std::string_view page);
}
