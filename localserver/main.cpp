// The server as a program: it runs until it is told to end, or as long as the command that it starts.
#include <getopt.h>
#include <signal.h>
#include <spawn.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

#include <charconv>
#include <cstdio>

#include "Classes/att/attribute_content.h"
#include "Classes/att/rule_families.h"
#include "foundation/chosen_language.h"
#include "foundation/content.h"
#include "foundation/path.h"
#include "foundation/save_error.h"
#include "foundation/translate.h"
#include "foundation/xml.h"
#include "host/home_password.h"
#include "host/shared_clock.h"
#include "localserver/local_server.h"

using namespace localserver;

namespace {

constexpr char kUsage[] =
    "localserver [OPTION]... [-- COMMAND...]\n"
    "Listens on 127.0.0.1. With a command it runs that, and ends with it and its exit code.\n"
    "  --list-port N   of the server list; by default 17001\n"
    "  --game-port N   of the game server; by default 17002\n"
    "  --web-port N    of updates and resource packs; by default 17003\n"
    "  --home DIR      take free ports, tell the game that has this --home where they are, and let it in\n"
    "  --content DIR   the game's content; by default the folder beside the program\n"
    "  --language en   speak English, and let the command do so\n"
    "  --player FILE   keep the player there; without it he is forgotten at the end\n"
    "  --files DIR     what the game may download; by default the content's served/\n"
    "  --pack NAME     the town needs this resource pack of the content's packs/; only with --home\n"
    "  --patch NAME    offer this archive of the content's packs/ as an update; a second one builds on it\n"
    "  --comic         show a new player the opening comic\n"
    "  --pet           a new hero's pet follows him, and three more wait to give another one their stars\n"
    "  --level N       a new hero begins at this level\n"
    "  --rich          a new hero has plenty of money and mail, and a bag full of all kinds of goods\n"
    "  --chatter       the townsmen and the server have something to say when the hero comes into a town\n"
    "  --crowd N       so many other players stroll about the city\n"
    "  --ambush[=WHO]  a hero who makes for the west end of the first town is in a battle: against bandits,\n"
    "                  or WHO is a rival, boss, tower or a stage's level; a duellist asks him first\n"
    "  --weak          one blow kills each enemy\n"
    "  --boss          the world boss is there\n"
    "  --tea           the tea house serves\n"
    "  --thief         a thief is about\n"
    "  --war           the dynasty war is about to begin\n"
    "  --noon          it is noon when the command starts\n"
    "  --batches       send all answers to a request as one batch\n"
    "  --delay MS      send every answer late\n"
    "  --jitter MS     and each by up to so much later\n"
    "  --drop-each N   close the connection at every so many requests\n"
    "  --drop ID       close the connection at the next request with this id; may be repeated, like:\n"
    "  --ignore ID     don't answer it\n"
    "  --corrupt ID    answer it with garbage\n"
    "  --storm SEED    mix random and damaged frames of all messages with what a hero is answered\n"
    "  --cut NAME      close the connection halfway through the next download of this file; likewise:\n"
    "  --stall NAME    fall silent there\n"
    "  --spoil NAME    send it with a wrong byte\n";

constexpr option kOptions[] = {
    {"list-port", required_argument, nullptr, 'l'},
    {"game-port", required_argument, nullptr, 'g'},
    {"web-port", required_argument, nullptr, 'W'},
    {"home", required_argument, nullptr, 'h'},
    {"content", required_argument, nullptr, 'c'},
    {"language", required_argument, nullptr, 'L'},
    {"player", required_argument, nullptr, 'p'},
    {"files", required_argument, nullptr, 'f'},
    {"pack", required_argument, nullptr, 'k'},
    {"patch", required_argument, nullptr, 'P'},
    {"comic", no_argument, nullptr, 'o'},
    {"pet", no_argument, nullptr, 'e'},
    {"level", required_argument, nullptr, 'v'},
    {"rich", no_argument, nullptr, 'R'},
    {"chatter", no_argument, nullptr, 't'},
    {"crowd", required_argument, nullptr, 'r'},
    {"ambush", optional_argument, nullptr, 'a'},
    {"weak", no_argument, nullptr, 'E'},
    {"boss", no_argument, nullptr, 'B'},
    {"tea", no_argument, nullptr, 'H'},
    {"thief", no_argument, nullptr, 'F'},
    {"war", no_argument, nullptr, 'Y'},
    {"noon", no_argument, nullptr, 'N'},
    {"batches", no_argument, nullptr, 'b'},
    {"delay", required_argument, nullptr, 'w'},
    {"jitter", required_argument, nullptr, 'j'},
    {"drop", required_argument, nullptr, 'd'},
    {"drop-each", required_argument, nullptr, 'D'},
    {"ignore", required_argument, nullptr, 'i'},
    {"corrupt", required_argument, nullptr, 'x'},
    {"storm", required_argument, nullptr, 'S'},
    {"cut", required_argument, nullptr, 'C'},
    {"stall", required_argument, nullptr, 'T'},
    {"spoil", required_argument, nullptr, 'X'},
    {"help", no_argument, nullptr, 'u'},
    {},
};

struct CommandLine {
    Options options;
    Mischief mischief;
    WebMischief webMischief;
    std::optional<uint16_t> listPort, gamePort, webPort;
    std::vector<XString> patches;
    XString home, pack, ambush;
    XString content = _tovicFileGetModulePathA() + "/content";
    bool comic = false, pet = false, weak = false, boss = false, tea = false, thief = false, war = false;
    bool chatter = false, rich = false, noon = false;
    uint16_t level = 1, crowd = 0;
    char** command = nullptr;
};

[[noreturn]] void endWithUsage(int code) {
    fputs(kUsage, code ? stderr : stdout);
    exit(code);
}

uint16_t number(std::string_view text) {
    uint16_t value = 0;
    auto [end, error] = std::from_chars(text.begin(), text.end(), value);
    if (error != std::errc() || end != text.end()) endWithUsage(2);
    return value;
}

CommandLine readCommandLine(int count, char** words) {
    CommandLine line;
    for (int option; (option = getopt_long(count, words, "+", kOptions, nullptr)) != -1;) {
        // clang-format off
        switch (option) {
            case 'l': line.listPort = number(optarg); break;
            case 'g': line.gamePort = number(optarg); break;
            case 'W': line.webPort = number(optarg); break;
            case 'h': line.home = optarg; break;
            case 'c': line.content = optarg; break;
            case 'L': setenv(kLanguageVariable, optarg, true); break;
            case 'p': line.options.playerFile = optarg; break;
            case 'f': line.options.filesFolder = optarg; break;
            case 'k': line.pack = optarg; break;
            case 'P': line.patches.push_back(optarg); break;
            case 'o': line.comic = true; break;
            case 'e': line.pet = true; break;
            case 'a': line.ambush = optarg ? optarg : "bandits"; break;
            case 'E': line.weak = true; break;
            case 'B': line.boss = true; break;
            case 'H': line.tea = true; break;
            case 'F': line.thief = true; break;
            case 'Y': line.war = true; break;
            case 'N': line.noon = true; break;
            case 'v': line.level = number(optarg); break;
            case 'R': line.rich = true; break;
            case 't': line.chatter = true; break;
            case 'r': line.crowd = number(optarg); break;
            case 'b': line.options.batches = true; break;
            case 'w': line.mischief.delay = std::chrono::milliseconds(number(optarg)); break;
            case 'j': line.mischief.jitter = std::chrono::milliseconds(number(optarg)); break;
            case 'd': line.mischief.drop.insert(number(optarg)); break;
            case 'D': line.mischief.dropEach = number(optarg); break;
            case 'i': line.mischief.ignore.insert(number(optarg)); break;
            case 'x': line.mischief.corrupt.insert(number(optarg)); break;
            case 'S': line.mischief.storm = number(optarg); break;
            case 'C': line.webMischief.cut.insert(optarg); break;
            case 'T': line.webMischief.stall.insert(optarg); break;
            case 'X': line.webMischief.spoil.insert(optarg); break;
            default: endWithUsage(option == 'u' ? 0 : 2);
        }
        // clang-format on
    }
    if (!line.pack.IsEmpty() && line.home.IsEmpty()) endWithUsage(2);
    line.options.listPort = line.listPort.value_or(line.home.IsEmpty() ? 17001 : 0);
    line.options.gamePort = line.gamePort.value_or(line.home.IsEmpty() ? 17002 : 0);
    line.options.webPort = line.webPort.value_or(line.home.IsEmpty() ? 17003 : 0);
    line.options.webFolder = line.content + "/packs";
    if (line.options.filesFolder.IsEmpty()) line.options.filesFolder = line.content + "/served";
    if (optind < count) line.command = words + optind;
    return line;
}

void readContentFrom(const XString& folder) {
    static const XString content = folder + "/";
    setContentReader([](const char* name, const char*, bool) { return readDiskFile(content + name); });
}

// No thread is interrupted by these: the main thread asks for them.
sigset_t takeOverSignals() {
    sigset_t signals;
    sigemptyset(&signals);
    for (int signal : {SIGINT, SIGTERM, SIGHUP, SIGCHLD}) {
        sigaddset(&signals, signal);
    }
    pthread_sigmask(SIG_BLOCK, &signals, nullptr);
    return signals;
}

// Hands signals on to the command, and answers as a shell would.
int run(char** command, const sigset_t& signals) {
    sigset_t none;
    sigemptyset(&none);
    posix_spawnattr_t attributes;
    posix_spawnattr_init(&attributes);
    posix_spawnattr_setsigmask(&attributes, &none);
    posix_spawnattr_setflags(&attributes, POSIX_SPAWN_SETSIGMASK);
    pid_t child;
    int error = posix_spawnp(&child, command[0], nullptr, &attributes, command, environ);
    posix_spawnattr_destroy(&attributes);
    if (error) {
        fprintf(stderr, "local server: can't run %s: %s\n", command[0], strerror(error));
        return 127;
    }
    int status = 0;
    while (waitpid(child, &status, WNOHANG) == 0) {
        int signal = sigwaitinfo(&signals, nullptr);
        if (signal > 0 && signal != SIGCHLD) kill(child, signal);
    }
    return WIFEXITED(status) ? WEXITSTATUS(status) : 128 + WTERMSIG(status);
}

// It speaks the language of the game that it serves.
void readLanguage() {
    XmlParse config;
    if (const char* chosen = chosenLanguage()) {
        __language_initialize(chosen);
    } else if (LoadXmlFromFile(config, "config/qm_client.xml", true, false)) {
        __language_initialize(config.FindAttribValue("language"));
    }
}

}  // namespace

int main(int count, char** words) {
    CommandLine line = readCommandLine(count, words);
    umask(077);  // who can read the player's file can play as him
    readContentFrom(line.content);
    readLanguage();
    Tarnhold::registerRuleFamilies();
    Tarnhold::theAtt.initGlobalDatabase();
    sigset_t signals = takeOverSignals();
    if (line.command) SharedClock::share();
    if (line.noon) SharedClock::moveTo(12 * 3600);

    if (!line.home.IsEmpty()) line.options.password = passwordOf(line.home);
    LocalServer server(line.options);
    if (!server.isListening()) return 1;
    server.misbehave(line.mischief);
    server.change([&](World& world) {
        world.showsComic = line.comic;
        world.petFollows = line.pet;
        world.ambush = line.ambush;
        world.weakEnemies = line.weak;
        if (line.boss) world.bossStatus = 1;
        if (line.tea) world.teaPeriod = 1;
        world.thiefIsAbout = line.thief;
        if (line.war) world.war.stage = DynastyWar::prepared;
        world.firstLevel = line.level;
        world.richHero = line.rich;
        world.chatter = line.chatter;
        world.crowd = line.crowd;
    });
    if (!line.home.IsEmpty() && !server.announce(line.home)) {
        fprintf(stderr, "%s: %s\n", line.home.c_str(), translate(whyNotSaved()));
        return 1;
    }
    server.web().misbehave(line.webMischief);
    for (const XString& patch : line.patches) {
        if (!server.web().offerPatch(patch)) return 1;
    }
    if (!line.pack.IsEmpty()) {
        if (!server.web().announcePack(line.home, line.pack)) return 1;
        server.change([&](World& world) { world.townPack = line.pack; });
    }
    if (line.command) return run(line.command, signals);

    printf("server list on port %d, game on port %d\n", server.listPort(), server.gamePort());
    fflush(stdout);
    for (int signal; sigwait(&signals, &signal) != 0;) {
    }
}
