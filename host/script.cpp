// The language of scripts.
#include "host/script.h"

#include <charconv>
#include <cstdio>
#include <cstring>
#include <fstream>
#include <set>

#include "engine/input.h"
#include "engine/text_field.h"
#include "foundation/log.h"

using namespace engine;

namespace {

// The pattern says what follows: t a thing, p a place, s seconds, c a time of the day, n a seed, k a key, g
// one of a game pad, w a text or file. What has a ? may be missing.
struct Form {
    const char* name;
    Step::Kind kind;
    const char* pattern;
    const char* usage;
};
constexpr Form kForms[] = {
    {"wait", Step::wait, "t?s", "wait [THING] SECONDS"},
    {"expect", Step::expect, "ts?", "expect THING [SECONDS]"},
    {"gone", Step::gone, "ts?", "gone THING [SECONDS]"},
    {"tap", Step::tap, "ps?", "tap THING|X,Y [SECONDS]"},
    {"drag", Step::drag, "pps", "drag THING|X,Y THING|X,Y SECONDS"},
    {"type", Step::type, "w", "type \"TEXT\""},
    {"key", Step::key, "k", "key back|menu|enter|delete|clear"},
    {"hold", Step::hold, "g", "hold up|down|left|right|a|b|x|y|start"},
    {"release", Step::release, "g", "release up|down|left|right|a|b|x|y|start"},
    {"shot", Step::shot, "w", "shot FILE.png"},
    {"until", Step::until, "ts", "until THING SECONDS"},
    {"again", Step::again, "", "again"},
    {"roam", Step::roam, "sn?", "roam SECONDS [SEED]"},
    {"clock", Step::clock, "c", "clock HH:MM:SS"},
};

void clearField() {
    const auto* field = dynamic_cast<TextField*>(input().getTextReceiver());
    for (int left = field ? field->countCharacters() : 0; left > 0; --left)
        input().backspace();
}

struct Key {
    const char* name;
    void (*press)();
    bool needsField = false;
};
constexpr Key kKeys[] = {
    {"back", [] { input().key(kKeypadBack); }},
    {"menu", [] { input().key(kKeypadMenu); }},
    {"enter", [] { input().enter(); }, true},
    {"delete", [] { input().backspace(); }, true},
    {"clear", clearField, true},
};

struct PadKey {
    const char* name;
    int code;
};
constexpr PadKey kPadKeys[] = {
    {"up", 19}, {"down", 20}, {"left", 21}, {"right", 22},  {"a", 96},
    {"b", 97},  {"x", 99},    {"y", 100},   {"start", 108},
};

template <class Entry, size_t n>
const Entry* findByName(const Entry (&table)[n], const std::string& name) {
    for (const Entry& entry : table) {
        if (name == entry.name) return &entry;
    }
    return nullptr;
}

// Blanks part the words, except in quotes. A # that begins no tag begins a comment.
std::vector<std::string> splitWords(const std::string& line) {
    std::vector<std::string> words;
    bool quoted = false, inWord = false;
    for (size_t i = 0; i < line.size(); ++i) {
        char c = line[i];
        bool blank = !quoted && isspace(static_cast<unsigned char>(c));
        bool comment =
            !inWord && c == '#' && !isdigit(static_cast<unsigned char>(line[i + 1])) && line[i + 1] != '-';
        if (comment) break;
        if (!blank && !inWord) words.emplace_back();
        if (!blank) words.back() += c;
        if (c == '"') quoted = !quoted;
        inWord = !blank;
    }
    return words;
}

bool readSeconds(const std::string& word, double& seconds) {
    int end = 0;
    return sscanf(word.c_str(), "%lf%n", &seconds, &end) == 1 && word[size_t(end)] == '\0' && seconds >= 0;
}

bool readTimeOfDay(const std::string& word, double& seconds) {
    int hour = 0, minute = 0, second = 0, end = 0;
    if (sscanf(word.c_str(), "%2d:%2d:%2d%n", &hour, &minute, &second, &end) != 3) return false;
    seconds = hour * 3600 + minute * 60 + second;
    return word[size_t(end)] == '\0' && hour >= 0 && hour < 24 && minute >= 0 && minute < 60 && second >= 0 &&
           second < 60;
}

bool readSeed(const std::string& word, Step& step) {
    unsigned seed = 0;
    auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), seed);
    step.seed = seed;
    return error == std::errc() && end == word.data() + word.size();
}

bool readPlace(const std::string& word, Step& step) {
    Spot place;
    int end = 0;
    bool point = sscanf(word.c_str(), "%f,%f%n", &place.point.x, &place.point.y, &end) == 2;
    if (!point) place.thing = Target::read(word);
    if (point ? word[size_t(end)] != '\0' : !place.thing) return false;
    step.places.push_back(place);
    return true;
}

bool readPart(char kind, const std::string& word, Step& step) {
    if (kind == 's') return readSeconds(word, step.seconds);
    if (kind == 'c') return readTimeOfDay(word, step.seconds);
    if (kind == 'n') return readSeed(word, step);
    if (kind == 'p') return readPlace(word, step);
    if (kind == 't') return readPlace(word, step) && step.places.back().thing;
    if (kind == 'k') {
        const Key* key = findByName(kKeys, word);
        if (!key) return false;
        step.press = key->press;
        step.needsField = key->needsField;
        return true;
    }
    if (kind == 'g') {
        const PadKey* key = findByName(kPadKeys, word);
        if (key) step.padKey = key->code;
        return key;
    }
    bool quoted = word.size() >= 2 && word.front() == '"' && word.back() == '"';
    step.text = quoted ? word.substr(1, word.size() - 2) : word;
    return !step.text.empty();
}

bool readParts(const char* pattern, const std::vector<std::string>& words, Step& step) {
    size_t next = 1;
    for (; *pattern; ++pattern) {
        if (*pattern == '?') continue;
        if (next < words.size() && readPart(*pattern, words[next], step)) {
            ++next;
        } else if (pattern[1] != '?') {
            return false;
        }
    }
    return next == words.size();
}

// A misspelt class is never on the screen, and "gone" would hold for ever. Programs carry the names of their
// classes, each behind its length.
bool isClass(const std::string& name) {
    std::ifstream program("/proc/self/exe", std::ios::binary);
    const std::string mark = std::to_string(name.size()) + name;
    std::string part(1 << 20, '\0');
    while (program.read(part.data(), std::ssize(part)), program.gcount() > 0) {
        if (memmem(part.data(), size_t(program.gcount()), mark.data(), mark.size())) return true;
        program.seekg(-std::ssize(mark), std::ios::cur);  // a name may lie across two parts
    }
    return false;
}

bool checkClasses(const std::string& file, const std::vector<Step>& steps) {
    static std::set<std::string> known;
    bool good = true;
    for (const Step& step : steps) {
        for (const Spot& place : step.places) {
            if (!place.thing) continue;
            for (const std::string& name : place.thing->getClasses()) {
                if (known.contains(name) || isClass(name)) {
                    known.insert(name);
                    continue;
                }
                logLine("%s:%d: there is no class %s", file.c_str(), step.line, name.c_str());
                good = false;
            }
        }
    }
    return good;
}

// Each until has its again; one may lie in another.
bool pairLoops(const std::string& file, std::vector<Step>& steps) {
    std::vector<size_t> open;
    for (size_t i = 0; i < steps.size(); ++i) {
        if (steps[i].kind == Step::until) open.push_back(i);
        if (steps[i].kind != Step::again) continue;
        if (open.empty()) {
            logLine("%s:%d: again without until", file.c_str(), steps[i].line);
            return false;
        }
        steps[i].partner = open.back();
        steps[open.back()].partner = i;
        open.pop_back();
    }
    if (!open.empty()) logLine("%s:%d: until without again", file.c_str(), steps[open.back()].line);
    return open.empty();
}

}  // namespace

std::optional<std::vector<Step>> readScript(const std::string& file) {
    std::ifstream in(file);
    if (!in) {
        logLine("there is no script %s", file.c_str());
        return {};
    }
    return readScript(file, in);
}

std::optional<std::vector<Step>> readScript(const std::string& file, std::istream& in) {
    std::vector<Step> steps;
    bool good = true;
    int number = 0;
    for (std::string line; std::getline(in, line);) {
        ++number;
        std::vector<std::string> words = splitWords(line);
        if (words.empty()) continue;
        const bool isAttempt = words[0] == "try" && words.size() > 1;
        if (isAttempt) words.erase(words.begin());
        const Form* form = findByName(kForms, words[0]);
        Step step{form ? form->kind : Step::wait, number, line};
        step.mayFail = isAttempt;
        if (form && readParts(form->pattern, words, step)) {
            steps.push_back(std::move(step));
            continue;
        }
        good = false;
        logLine("%s:%d: %s", file.c_str(), number, form ? form->usage : "unknown word");
    }
    if (steps.empty() && good) logLine("%s: there is nothing to do", file.c_str());
    if (!good || steps.empty() || !checkClasses(file, steps) || !pairLoops(file, steps)) return {};
    return steps;
}
