// What a racecourse's scene changes for the race: the gate, the posts, the rails, the rain and the hoof prints.
#pragma once
#include "engine/scene.h"
#include "simulation/state.h"

namespace MainF {

struct Course {
    void prepare();                        // after prepareRace(), which has measured the course
    void openGate();
    // Each frame, with the place of the front runner: takes the gate away, shows the posts and opens the rails, when the field
    // has come far enough, and stirs the visitors.
    void step(engine::Vec3 front);
    // A print every seventh step, the oldest of them used again.
    void Draw_FootPrint(int runner, const engine::Object& model);
    void clearFootPrints();
    void hideFinishPost() { ObjFinal_Line[0].setActive(false); }

private:
    void SetRainOrNight_Lighting();
    void SetGatePos();
    void Prepare_FinalLine();
    void Show_FinalLine(bool show);
    void Prepare_HideLugger();
    void SetLugger();
    void closeWays(bool later);
    void stirVisitors(engine::Vec3 front);
    void Prepare_FootPrint();

    engine::Object ObjTempPoint;           // moved along the track to find a place on it
    engine::Object gGateObject;
    Table<engine::Object, 6> ObjFinal_Line;   // the finish post, and those 100 to 500 m before it
    Table<engine::Object, 500> ObjFootPrint;
    int lFootPrintNo = 0;
    bool lShow_FinalLine = false;
    bool secondHalf = false;
    float cheering = 0;                    // of the visitors
    Table<bool, 16> opened;                // rails opened in the race, by row of their table
};

}  // namespace MainF
