// Reads the command line.
#include "host/options.h"

#include <getopt.h>

#include <cstdio>
#include <cstdlib>

namespace {

constexpr char kUsage[] =
    "quarrymoor [OPTION]...\n"
    "  --content DIR    the folder of tables, layouts, art and sounds\n"
    "  --home DIR       the folder that everything is written to; by default one in the user's own\n"
    "  --size 1280x720  of the window at first; F11 fills the screen\n"
    "  --headless       draw into memory: no display, no sound\n"
    "  --script FILE    play what the file says, one action a line; pictures go to the folder of\n"
    "                   --home, and the exit code tells whether every line held\n"
    "  --stats          log slow frames, and tell at the end what all have cost\n"
    "  --log FILE       write the log there once the game has begun, and only tell how a script goes\n";

constexpr option kOptions[] = {
    {"content", required_argument, nullptr, 'c'},
    {"home", required_argument, nullptr, 'h'},
    {"size", required_argument, nullptr, 's'},
    {"headless", no_argument, nullptr, 'm'},
    {"script", required_argument, nullptr, 'p'},
    {"stats", no_argument, nullptr, 't'},
    {"log", required_argument, nullptr, 'l'},
    {"help", no_argument, nullptr, 'u'},
    {},
};

bool readSize(const char* text, int& width, int& height) {
    int end = 0;
    return sscanf(text, "%5dx%5d%n", &width, &height, &end) == 2 && text[end] == '\0' && width > 0 &&
           height > 0;
}

}  // namespace

bool readOptions(int count, char** words, Options& options) {
    bool good = true;
    for (int option; good && (option = getopt_long(count, words, "", kOptions, nullptr)) != -1;) {
        switch (option) {
            case 'c':
                options.content = optarg;
                break;
            case 'h':
                options.home = optarg;
                break;
            case 's':
                good = readSize(optarg, options.width, options.height);
                break;
            case 'm':
                options.headless = true;
                break;
            case 'p':
                options.script = optarg;
                break;
            case 't':
                options.stats = true;
                break;
            case 'l':
                options.log = optarg;
                break;
            case 'u':
                fputs(kUsage, stdout);
                exit(0);
            default:
                good = false;
        }
    }
    good = good && optind == count;
    if (!good) fputs(kUsage, stderr);
    return good;
}
