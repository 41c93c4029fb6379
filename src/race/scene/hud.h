// What stands over the race: title, runners in their order, map, clock and buttons.
#pragma once
#include "engine/texture.h"
#include "screen/popup.h"
#include "screen/widgets/race_title.h"
#include "simulation/state.h"

namespace MainF {

struct Hud {
    popup::Button ButTakePhoto, ButLast200, ButCamZoom;
    RunV::PerRunner<popup::Button> ButRaceCameraNo;          // the portraits, by running position
    popup::ScrollView strip{{150, 800, 1720, 280}};

    void LoadPrivateTexture();
    void draw(const engine::Texture& horseView);
    bool titleBegins();                                      // true once: when the title of a great race begins to show

private:
    void Draw_RaceTitle();
    void Draw_BottomNo(const engine::Texture& horseView);
    void drawFollowed();
    void drawPortrait(int position);
    void Draw_Button();
    void Draw_MiniMap();
    void Draw_HorseSmallNo(int left, int top, int runner, int owner);
    void Display_RacTime();

    engine::Texture Texbar_progress, Texbar_progress_base, Texbase_rankBG, Texbase_rank_icon, Texbase_time,
        Texbtn_screenshot, Texbtn_zoom, Texicon_goal, Texicon_start, Texicon_replaysymbol, Texicon_cup, Texracepattern;
    Table<engine::Texture, 4> lanes;                         // 1 inside, 2 between, 3 outside
    Table<engine::Texture, 3> first100, last800;             // 1 forward, 2 back
    PubF::RaceTitle Texracetitle;                            // of graded races
    bool titled = false, lPlayGateMusic = false;
    float lDisplayRaceTitleInterval = 0;
    popup::Slide buttonSlide{180, 0}, mapSlide{-212, 0}, horseViewSlide{0, 1920, 0.5f};
    RunV::PerRunner<float> lBottomNoLeftCur;                 // where each runner's portrait is on its way to its place
};

}  // namespace MainF
