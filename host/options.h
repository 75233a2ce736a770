// What the program is told on its command line.
#pragma once

#include <string>

struct Options {
    std::string content;  // empty: the folder beside the program
    std::string home;     // empty: the user's own folder for programs' data
    std::string script, log;
    int width = 1280, height = 720;
    bool headless = false, stats = false;
};

// False when there is something that it doesn't know; then it has said how to do it.
bool readOptions(int count, char** words, Options& options);
