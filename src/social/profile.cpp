// The profile.
#include "social/profile.h"

#include "gui/label.h"
#include "gui/textures.h"
#include "net/process.h"
#include "programme/programme.h"
#include "screen/dialogs.h"
#include "screen/effects.h"
#include "screen/screen.h"
#include "screen/widgets/lumar.h"
#include "screen/widgets/topbar.h"
#include "shop/panels.h"
#include "state/account.h"
#include "state/frame.h"
#include "state/records.h"
#include "state/region.h"
#include "text/txtf.h"

#include <algorithm>
#include <array>

using namespace PubF;

namespace UserInfoF {
namespace {

using Draw2F::DrawTex1, Draw2F::DrawText1;
using std::string;

// Draws the profile scene and starts the requests that change the password or the portrait. The
// scene keeps no player data of its own: each draw reads the account and record globals afresh, so
// a reply shows as soon as it has changed them. Drawing also places the arrows for touch, and
// MouseUp then asks the buttons what was tapped. Typed passwords go from the input box into three
// globals, are compared there, and leave with request U03.
constexpr Color ink{0.2f, 0.12f, 0.06f, 1};

// The values are those of gShowUserRecord and also index frames and headings, which is why those
// arrays have three elements and element 0 gets no picture.
enum Page { ThisBlock = 1, AllRaces };

// 123456789 as "123 456 789".
string grouped(std::int64_t id) {
    // The cuts suit an id of nine digits; Mid counts from 1, so the middle group starts at 4.
    const string digits = CStr(id);
    return Left(digits, 3) + " " + Mid(digits, 4, 3) + " " + Right(digits, 3);
}

// International races, GI, GII and GIII won in the running block.
std::array<int, 4> winsOfThisBlock() {
    std::array<int, 4> wins{};
    // The stored record belongs to the block numbered gURG_RaceCount. Once another block is
    // running it no longer applies, and all four counts stay 0.
    if (gURG_RaceCount != RaceF::gRAICount) return wins;
    const int group = RaceF::getRaceGroup(gURG_RaceCount);
    const int races = std::min(Len(gURG_CurRecord), RaceF::gNoofRaceList);
    for (int race = 1; race <= races; ++race) {
        // Races count from 1 but characters from 0, so race 1 is character 0. Only '1' counts as a
        // win.
        if (gURG_CurRecord[std::size_t(race) - 1] != '1') continue;
        // International is counted apart from the class, so an international GI win adds to both
        // wins[0] and wins[1].
        wins[0] += RaceF::gRaceInt[group][race] == 1;
        // Classes 8, 7 and 6 are GI, GII and GIII: for class 8, 9 - place matches at place 1.
        // Other classes add nothing.
        for (int place = 1; place <= 3; ++place) wins[std::size_t(place)] += RaceF::gRaceClass[group][race] == 9 - place;
    }
    return wins;
}

// A small arrow, with room for a thumb.
void drawArrow(popup::Button& button, const Texture& picture, int left, int top) {
    // The touch area reaches 30 beyond the 40 by 60 picture on the left and right, and 50 above
    // and below.
    button.place(left - 30, top - 50, 100, 160);
    ButtonF::ButtonDown1(left, top, 40, 60, picture, {}, button.pressed(), ButtonF::Plain);
}

void drawNumber(std::int64_t number, int centre, int top, float size = 1.3f) {
    DrawText1(CStr(number), float(centre - 125), float(top), 250, 60, {size}, ink, Draw2F::Middle);
}

// Expects the new password and its repetition in the globals. If they differ, the player is told
// and no request goes out.
void PrepareSendPassword() {
    if (gUserNewPassword != gUserNewPassword2) return MsgBoxF::notice("User_PasswordNotMatch");
    NetProcessF::raise("U03");
}

void askForPassword() {
    const auto& typed = MsgBoxF::gInputBoxText;
    // U03 always carries the old password as a field, so a first password must send it empty and
    // not with a leftover from an earlier try.
    gUserOldPassword.clear();
    if (gUserSetPassword) {
        MsgBoxF::Start_InputBox(MsgBoxF::InputBox::ChangePassword, "", "", "");
        MsgBoxF::whenEntered([&] {
            gUserOldPassword = typed[1];
            gUserNewPassword = typed[2];
            gUserNewPassword2 = typed[3];
            PrepareSendPassword();
        });
    } else {
        MsgBoxF::Start_InputBox(MsgBoxF::InputBox::FirstPassword, "", "", "");
        // This box has no field for the old password, so the new one is text 1 here and not text 2
        // as above.
        MsgBoxF::whenEntered([&] {
            gUserNewPassword = typed[1];
            gUserNewPassword2 = typed[2];
            PrepareSendPassword();
        });
    }
}

struct Scene : Screen {
    Texture card, frames[3], headings[3], ranking, world, area;
    popup::Button back, password, previous, next;
    popup::Slide cardSlide{-1798, 0}, recordSlide{gScreenWidth, 0};

    Scene() { hasBackKey = true; }
    engine::AudioClip music() override { return SoundF::AudBG_main; }

    void Init() override {
        card = ownPicture("UserInfo/playerprofile_top");
        frames[ThisBlock] = ownPicture("UserInfo/playerscore_p1");
        frames[AllRaces] = ownPicture("UserInfo/playerscore_p2");
        headings[ThisBlock] = ownPicture("Lang/playerscore");
        headings[AllRaces] = ownPicture("Lang/useroverall");
        ranking = ownPicture("Lang/userranking");
        world = ownPicture("UserInfo/btn_worldranking");
        area = ownPicture("UserInfo/btn_arearanking");
        EffectF::Init_AllEffect(0, 0, 0);
        // Nothing typed on an earlier visit may linger until the next request.
        gUserOldPassword.clear();
        gUserNewPassword.clear();
        gUserNewPassword2.clear();
    }

    // Each slide moves before its part is drawn, and that part takes all its positions from the
    // slide, buttons included, so the touch areas travel with the pictures.
    void draw() override {
        DrawTex1(Texcom_bg, 0, 0);
        Draw_TopBar(2, true);
        back.draw(17, 73, Texbtn_back);
        cardSlide.move();
        drawCard(cardSlide.x, cardSlide.y);
        recordSlide.move();
        drawRecord(recordSlide.x, recordSlide.y);
    }

    void drawCard(int left, int top) {
        DrawTex1(card, float(left + 61), float(top + 143));
        DrawUserGirl(1, left + 110, top + 150, gGirlNo);
        const auto text = [&](std::string_view words, int x, int y, int width) {
            drawFitted(words, float(left + x), float(top + y), float(width), 50, {1.1f, Draw2F::Plain}, ink,
                       Draw2F::MiddleLeft);
        };
        text(gUserName, 480, 203, 510);
        text(TxtF::User_ID, 480, 293, 210);
        text(grouped(gUserID), 700, 293, 300);
        text(TxtF::User_Password, 480, 392, 210);
        // The eight stars are fixed: they tell that a password is set, but nothing of its length.
        if (gUserSetPassword) text("********", 700, 392, 150);
        password.draw(left + 850, top + 377, Texbtn_edit);
    }

    void drawRecord(int left, int top) {
        // Any value other than AllRaces falls back to ThisBlock, so page is a valid index for the
        // pictures.
        const Page page = gShowUserRecord == AllRaces ? AllRaces : ThisBlock;
        DrawTex1(frames[page], float(left + 61), float(top + 482));
        DrawTex1(headings[page], float(left + 800), float(top + 524));
        if (page == AllRaces) {
            drawArrow(previous, Texbtn_arrow_l, left + 14, top + 732);
            // The last figure of the second row joins fourth places and unplaced runs, so the four
            // columns cover all results.
            const std::int64_t numbers[2][4] = {{gUserINT, gUserG1, gUserG2, gUserG3},
                                                {gUserFirst, gUserSecond, gUserThird, gUserFourth + gUserLost}};
            for (int row = 0; row < 2; ++row) {
                for (int column = 0; column < 4; ++column)
                    drawNumber(numbers[row][column], left + 223 + 430 * column, top + (row ? 933 : 701));
            }
            return;
        }
        drawArrow(next, Texbtn_arrow_r, left + 1862, top + 732);
        int column = left + 272;
        // The order of the array is the order of the columns: international, GI, GII, GIII, at
        // 272, 602, 932 and 1262 from the left.
        for (const int wins : winsOfThisBlock()) {
            drawNumber(wins, column, top + 714);
            column += 330;
        }
        DrawText1(TxtF::Record_TotalPoint, float(left + 1536), float(top + 622), 250, 50, {1}, ink, Draw2F::Middle);
        // The same test as in winsOfThisBlock: points from another block show as 0.
        drawNumber(gURG_RaceCount == RaceF::gRAICount ? gURG_CurPoint : 0, left + 1661, top + 680, 2);
        DrawTex1(ranking, float(left + 800), float(top + 836));
        DrawTex1(world, float(left + 152), float(top + 906));
        DrawTex1(area, float(left + 1003), float(top + 906));
    }

    void MouseUp() override {
        if (back.tapped(SoundF::AudSelect)) return Back_Process();
        if (password.tapped(SoundF::AudSelect)) askForPassword();
        if (previous.tapped(SoundF::AudSelect)) gShowUserRecord = ThisBlock;
        if (next.tapped(SoundF::AudSelect)) gShowUserRecord = AllRaces;
    }
};

}  // namespace

// Gold is only checked here, not deducted; the reply to U26 brings the new amount.
void PrepareUserUpgradeGirl() {
    constexpr int price = 5;
    if (gGold < price) return MsgBoxF::NoGold();
    NetProcessF::raise("U26");
}

std::unique_ptr<engine::Behaviour> makeScene() { return std::make_unique<Scene>(); }

}  // namespace UserInfoF
