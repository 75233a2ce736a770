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
#include "foundation/chance.h"
#include "foundation/chosen_language.h"
#include "foundation/content.h"
#include "foundation/path.h"
#include "foundation/translate.h"
#include "foundation/xml.h"
#include "host/crash_trace.h"
#include "host/home_account.h"
#include "host/shared_clock.h"
#include "localserver/local_server.h"

using namespace localserver;

namespace {

struct CommandLine {
    Options options;
    Mischief mischief;
    WebMischief webMischief;
    std::vector<std::function<void(World&)>> settings;
    std::optional<uint16_t> listPort, gamePort, webPort;
    std::vector<XString> patches;
    XString home, pack;
    XString content = _tovicFileGetModulePathA() + "/content";
    bool noon = false, sameLuck = false;
    char** command = nullptr;

    template <class T>
    void set(T World::* member, std::type_identity_t<T> value) {
        settings.push_back([=](World& world) { world.*member = value; });
    }
};

[[noreturn]] void endWithUsage(int code);

uint16_t number(std::string_view text) {
    uint16_t value = 0;
    auto [end, error] = std::from_chars(text.begin(), text.end(), value);
    if (error != std::errc() || end != text.end()) endWithUsage(2);
    return value;
}

// clang-format off
constexpr struct {
    const char* name;
    const char* value;  // what follows the name; in brackets, it may be left out
    const char* help;
    void (*set)(CommandLine& line, const char* value);
} kOptions[] = {
    {"list-port", " N", "of the server list; by default 17001",
     [](auto& line, auto value) { line.listPort = number(value); }},
    {"game-port", " N", "of the game server; by default 17002",
     [](auto& line, auto value) { line.gamePort = number(value); }},
    {"web-port", " N", "of updates and resource packs; by default 17003",
     [](auto& line, auto value) { line.webPort = number(value); }},
    {"home", " DIR", "take free ports, tell the game that has this --home where they are, and let it in",
     [](auto& line, auto value) { line.home = value; }},
    {"content", " DIR", "the game's content; by default the folder beside the program",
     [](auto& line, auto value) { line.content = value; }},
    {"language", " en", "speak English, and let the command do so",
     [](auto&, auto value) { setenv(kLanguageVariable, value, true); }},
    {"player", " FILE", "keep the player there; without it he is forgotten at the end",
     [](auto& line, auto value) { line.options.playerFile = value; }},
    {"files", " DIR", "what the game may download; by default the content's served/",
     [](auto& line, auto value) { line.options.filesFolder = value; }},
    {"pack", " NAME", "the town needs this resource pack of the content's packs/; only with --home",
     [](auto& line, auto value) { line.pack = value; }},
    {"patch", " NAME", "offer this archive of the content's packs/ as an update; a second one builds on it",
     [](auto& line, auto value) { line.patches.push_back(value); }},
    {"comic", "", "show a new player the opening comic",
     [](auto& line, auto) { line.set(&World::showsComic, true); }},
    {"pet", "", "a new hero's pet follows him, and three more wait to give another one their stars",
     [](auto& line, auto) { line.set(&World::petFollows, true); }},
    {"level", " N", "a new hero begins at this level",
     [](auto& line, auto value) { line.set(&World::firstLevel, number(value)); }},
    {"rich", "", "a new hero has plenty of money, and a bag full of all kinds of goods",
     [](auto& line, auto) { line.set(&World::richHero, true); }},
    {"chatter", "", "the townsmen and the server have something to say when the hero comes into a town",
     [](auto& line, auto) { line.set(&World::chatter, true); }},
    {"crowd", " N", "so many other players stroll about the city",
     [](auto& line, auto value) { line.set(&World::crowd, number(value)); }},
    {"ambush", "[=WHO]", "a hero who makes for the west end of the first town is in a battle: against bandits,\n"
     "                  or WHO is a rival, boss, tower or a stage's level; a duellist asks him first.\n"
     "                  With anybody, he is in the next kind of fight every 15 s, wherever he is",
     [](auto& line, auto value) { line.set(&World::ambush, value ? value : "bandits"); }},
    {"weak", "", "one blow kills each enemy",
     [](auto& line, auto) { line.set(&World::weakEnemies, true); }},
    {"boss", "", "the world boss is there now, whatever the hour",
     [](auto& line, auto) { line.set(&World::bossStatus, 1); }},
    {"tea", "", "the tea house serves now",
     [](auto& line, auto) { line.set(&World::teaPeriod, 1); }},
    {"thief", "", "a thief is about now",
     [](auto& line, auto) { line.set(&World::thiefHunt, 1); }},
    {"war", "", "the dynasty war is about to begin",
     [](auto& line, auto) { line.settings.push_back([](World& world) { world.war.stage = DynastyWar::prepared; }); }},
    {"noon", "", "it is noon when the command starts",
     [](auto& line, auto) { line.noon = true; }},
    {"same-luck", "", "chance is the same at each start, as scripts like it",
     [](auto& line, auto) { line.sameLuck = true; }},
    {"batches", "", "send all answers to a request as one batch",
     [](auto& line, auto) { line.options.batches = true; }},
    {"delay", " MS", "send every answer late",
     [](auto& line, auto value) { line.mischief.delay = std::chrono::milliseconds(number(value)); }},
    {"jitter", " MS", "and each by up to so much later",
     [](auto& line, auto value) { line.mischief.jitter = std::chrono::milliseconds(number(value)); }},
    {"drop-each", " N", "close the connection at every so many requests",
     [](auto& line, auto value) { line.mischief.dropEach = number(value); }},
    {"drop", " ID", "close the connection at the next request with this id; may be repeated, like:",
     [](auto& line, auto value) { line.mischief.drop.insert(number(value)); }},
    {"ignore", " ID", "don't answer it",
     [](auto& line, auto value) { line.mischief.ignore.insert(number(value)); }},
    {"corrupt", " ID", "answer it with garbage",
     [](auto& line, auto value) { line.mischief.corrupt.insert(number(value)); }},
    {"storm", " SEED", "mix random and damaged frames of all messages with what a hero is answered",
     [](auto& line, auto value) { line.mischief.storm = number(value); }},
    {"cut", " NAME", "close the connection halfway through the next download of this file; likewise:",
     [](auto& line, auto value) { line.webMischief.cut.insert(value); }},
    {"stall", " NAME", "fall silent there",
     [](auto& line, auto value) { line.webMischief.stall.insert(value); }},
    {"spoil", " NAME", "send it with a wrong byte",
     [](auto& line, auto value) { line.webMischief.spoil.insert(value); }},
    {"help", "", "tell all this",
     [](auto&, auto) { endWithUsage(0); }},
};
// clang-format on

void endWithUsage(int code) {
    FILE* out = code ? stderr : stdout;
    fputs(
        "localserver [OPTION]... [-- COMMAND...]\n"
        "Listens on 127.0.0.1. With a command it runs that, and ends with it and its exit code.\n",
        out);
    for (const auto& [name, value, help, set] : kOptions)
        fprintf(out, "  --%-14s%s\n", (std::string(name) + value).c_str(), help);
    exit(code);
}

CommandLine readCommandLine(int count, char** words) {
    std::vector<option> known;
    for (const auto& [name, value, help, set] : kOptions)
        known.push_back({name,
                         !*value         ? no_argument
                         : *value == '[' ? optional_argument
                                         : required_argument,
                         nullptr, 0});
    known.push_back({});

    CommandLine line;
    for (int index, result; (result = getopt_long(count, words, "+", known.data(), &index)) != -1;) {
        if (result != 0) endWithUsage(2);
        kOptions[index].set(line, optarg);
    }
    if (!line.pack.IsEmpty() && line.home.IsEmpty()) endWithUsage(2);
    line.options.listPort = line.listPort.value_or(line.home.IsEmpty() ? 17001 : 0);
    line.options.gamePort = line.gamePort.value_or(line.home.IsEmpty() ? 17002 : 0);
    line.options.webPort = line.webPort.value_or(line.home.IsEmpty() ? 17003 : 0);
    line.options.webFolder = line.content + "/packs";
    line.options.keepsRequests = false;
    line.options.keepsHours = true;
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
    traceCrashes();
    CommandLine line = readCommandLine(count, words);
    umask(077);  // who can read the player's file can play as him
    readContentFrom(line.content);
    readLanguage();
    Tarnhold::registerRuleFamilies();
    Tarnhold::theAtt.initGlobalDatabase();
    sigset_t signals = takeOverSignals();
    if (line.command) SharedClock::share();
    if (line.noon) SharedClock::moveTo(12 * 3600);
    if (!line.sameLuck) beginChanceAnew();

    if (!line.home.IsEmpty()) line.options.account = accountOf(line.home);
    LocalServer server(line.options);
    if (!server.isListening()) return 1;
    server.misbehave(line.mischief);
    server.change([&](World& world) {
        for (const auto& set : line.settings)
            set(world);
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
