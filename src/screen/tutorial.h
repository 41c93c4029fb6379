// The tutorial leads a new player through the screens. One table (game/tutorial_steps.cpp) holds the steps of all of them;
// the one that stands is PubF::gNewUser, 0 when no tutorial runs.
#pragma once

namespace tutorial {

// What steps wait for. A button that names its control pulses then, and no other feels the touch.
enum class Control {
    None,
    Anywhere,                                                    // a tap on the screen, wherever
    Back, Cross, NewItems,
    Recruit, Stable, Workshop, TrainingCentre,                   // the hub
    AdvancedBanner, RecruitTen,                                  // recruitment
    TrainOne, TrainFour, ChangeBoard, Lock5, Lock7, Lock8, EnterRace,   // the training board
    StoryChapter, StoryRace, StartRace, RaceGains, AfterResult,  // races
    FragmentTab, Fragment, CombineFragments,                     // the workshop
    AdvancementTab, AdvancingCard, Material, FirstCandidate, SecondCandidate, TakeMaterials, Advance
};

// What steps speak of: it pulses meanwhile.
enum class Topic { None, Abilities, SecondRow, Popularity };

bool speaksOf(Topic topic);
bool awaits(Control control);      // the step that stands waits for it
void tapped(Control control);      // buttons tell it by themselves
// For steps that wait until what the tap has asked for is done, and for one that has to be asked for again.
void done(Control control);
void undone(Control control);

void step();                       // each pass of a screen, above all it has drawn
// Whether a screen or panel may handle a lift, once its parts have felt the touch: whether the awaited control is among
// them, and the touch on it.
bool letsThrough(bool drawn, bool touched, bool inPanel);
bool letsBackKey();

}  // namespace tutorial
