// The main function of the desktop programs.
#pragma once

#include <memory>

#include "engine/application.h"

// Called once the folders, the window and the Java side are there.
using ApplicationMaker = std::unique_ptr<engine::Application> (*)();

// Takes the command line and gives the exit code.
int runOnDesktop(int count, char** words, ApplicationMaker makeApplication);
