// The game as the frame loop runs it: its scenes and services. main.cpp and scripted play start it from here.
#pragma once
#include "engine/app.h"

#include <string>

std::string userDataFolder();   // where the game is kept unless another folder is named

// Reads the settings file and names the data folder; an empty one means the user's own.
engine::AppConfig gameConfig(const std::string& settingsFile, const std::string& dataFolder);
