// The player's language, applied to the whole client.
#pragma once

namespace LangF {

void ChangeLang();      // the suffix of pictures and the links, by PubF::gLang

}  // namespace LangF

namespace LoginScrF {
void UpdateLang();      // after every change of PubF::gLang: links, texts, pictures, jockeys, race names
}
