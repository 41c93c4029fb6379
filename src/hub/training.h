// The training board: what its requests are built from, and what their replies let it show.
#pragma once
#include "screen/widgets/ability.h"
#include "state/tables.h"

namespace MainScrF {

// Each asks the server for it, or says what is in the way. They are about the selected Lumar.
void PrepareTraining();                           // as the next two fields say
void PrepareChangeTrainList();                    // another board; what is trained or locked stays
void PrepareTrainAgain();                         // a new board in place of a full one
inline int gSelectTrainNo = 0;                    // 1 training, 2 rest, which no button offers yet
inline int gNoofTrain = 1;                        // cells to train, 1 or 4

// Her values from before the last training.
inline PubF::Abilities gOldTrain_Abilities{};
inline int gOldTrain_TrainTime2 = 0;

// What floats up beside her values.
enum Change { SpeedChange = 1, PowerChange, StartingChange, HeartChange, TurnRoundChange, ConditionChange };
void showChange(int change);

inline Table<float, 17> gTrainingGridInterval;    // ms that a cell still shows its opening, by cell
inline float gTrainShrinkInterval = 0;            // ms for which the row of what is left pulses
inline bool gTrainFullSuccess = false;            // the last training filled the board: its picture is revealed
inline bool gPlayRestSound = false;               // she has rested

}  // namespace MainScrF
