// Carries out a script, line by line. All waiting is counted in the game's own time.
#include "host/player.h"

#include <malloc.h>

#include <cstdio>
#include <filesystem>
#include <random>
#include <sstream>
#include <thread>

#include "Classes/UI/Controller/controls/QuarrymoorTouchDispatcher.h"
#include "Classes/handlers/netpkt_ping.h"
#include "Classes/netpkt/unanswered.h"
#include "engine/director.h"
#include "engine/image.h"
#include "engine/slow_frames.h"
#include "engine/texture_cache.h"
#include "engine/view.h"
#include "foundation/log.h"
#include "host/shared_clock.h"

using namespace engine;

// The sanitizers have a heap of their own.
extern "C" size_t __sanitizer_get_current_allocated_bytes() __attribute__((weak));

namespace {

constexpr int64_t kFinger = 1000;         // far from the numbers of real ones
constexpr double kTapTime = 0.1;          // s that a finger stays down
constexpr int64_t kTapDistance = 350;     // ms between two taps, or they were a double click
constexpr double kLookTime = 0.1;         // s between two looks at the screen
constexpr int64_t kLongestMotion = 1000;  // ms; what moves on is there to move
constexpr int64_t kLongestNotice = 3000;  // ms that one may lie over a thing
constexpr char kNoField[] = "no text field has the focus";
constexpr char kEnded[] = "the game has ended";
constexpr int kMostObjects = 10000;        // five times as many as usual
constexpr size_t kMostMemory = 600 << 20;  // bytes, like that

size_t getHeapUse() {
    return __sanitizer_get_current_allocated_bytes ? __sanitizer_get_current_allocated_bytes()
                                                   : mallinfo2().uordblks;
}

// For whoever has started the game; the log may go elsewhere.
void tell(const std::string& line) {
    puts(line.c_str());
    fflush(stdout);
}

// Time that flies would outrun the loader thread: a short effect would be over before its picture came.
void awaitPictures() {
    while (true) {
        slowFrames().begin();  // a watched game has no time for more either
        textures().finishLoads();
        slowFrames().finish("textures");
        slowFrames().end();
        if (textures().getProgress().pending == 0) return;
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
}

// The game takes no taps on what nobody can have seen yet.
bool canHaveSeen(Point pixel) {
    auto* touches = Tarnhold::QuarrymoorTouchDispatcher::installed();
    return !touches || touches->takesTapAt(pixel);
}

Node* findFrontLayer() {
    Node* front = nullptr;
    if (const Scene* scene = director().getRunningScene()) {
        for (Node* layer : *scene->getChildren()) {
            if (!front || layer->getZ() >= front->getZ()) front = layer;
        }
    }
    return front;
}

}  // namespace

bool Player::open(const std::string& script) {
    auto steps = readScript(script);
    if (steps) take(script, std::move(*steps));
    return steps.has_value();
}

void Player::take(const std::string& name, std::vector<Step> steps) {
    script_ = name;
    steps_ = std::move(steps);
}

bool Player::play(const std::function<void()>& nextFrame, const std::string& pictures) {
    // What a scene does after it was left, nobody sees.
    nextFrame_ = [this, &nextFrame] {
        do {
            nextFrame();
        } while (director().isSwitchWaiting() && !director().isEndRequested());
        noteScene();
    };
    pictures_ = pictures;
    nextFrame_();
    for (size_t next = 0; next < steps_.size();) {
        const Step& step = steps_[next++];
        std::string trouble = director().isEndRequested() ? kEnded
                              : step.kind == Step::until  ? repeat(step, next)
                                                          : carryOut(step);
        if (step.kind == Step::again) {
            next = step.partner;
            nextFrame_();  // or patience would have no end where every line is fulfilled at once
        }
        if (trouble.empty() || (step.mayFail && !director().isEndRequested())) continue;
        report(step, trouble);
        return false;
    }
    return true;
}

// The next frame follows at once. But what the player waits for may come from a server or a loader thread,
// and those need real time: meanwhile the game is no faster than the clock, so that neither his patience nor
// that of the game's pings runs out early.
void Player::passUnwatchedFrame() const {
    const auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(kFrame);
    const bool picturesWait = textures().getProgress().pending > 0;  // new ones may need room made first
    director().runFrame(kFrame);
    if (waiting_ || Tarnhold::Ping_IsUnanswered() || Tarnhold::unansweredRequests().hasAction()) {
        std::this_thread::sleep_until(end);
    } else if (picturesWait) {
        awaitPictures();
    }
}

// Once more, unless the thing has come.
std::string Player::repeat(const Step& until, size_t& next) {
    const int64_t now = clockMilliseconds();
    const auto [since, isFirst] = loopsSince_.try_emplace(until.partner, now);
    const std::string trouble = Screen().see(*until.places[0].thing).trouble;
    if (!trouble.empty() && double(now - since->second) / 1000 < until.seconds) return "";
    loopsSince_.erase(since);
    next = until.partner + 1;
    return trouble;
}

std::string Player::carryOut(const Step& step) {
    const Target* thing = step.places.empty() || !step.places[0].thing ? nullptr : &*step.places[0].thing;
    switch (step.kind) {
        case Step::wait:
            if (!thing) {
                waiting_ = clockMatters_;
                pass(step.seconds);
                waiting_ = false;
                return "";
            }
            return await(step.seconds, *thing, [&](const Screen& now) { return now.reach(*thing).trouble; });
        case Step::expect:
            return await(step.seconds, *thing, [&](const Screen& now) { return now.see(*thing).trouble; });
        case Step::gone:
            return await(step.seconds, *thing,
                         [&](const Screen& now) { return now.glimpse(*thing) ? "it is still there" : ""; });
        case Step::tap:
            return tap(step);
        case Step::drag:
            return drag(step);
        case Step::type:
            return type(step);
        case Step::key:
            if (step.needsField && !input().getTextReceiver()) return kNoField;
            step.press();
            nextFrame_();
            return "";
        case Step::hold:
        case Step::release:
            input().pad(step.kind == Step::hold, step.padKey);
            nextFrame_();
            return "";
        case Step::roam:
            return roam(step);
        case Step::shot:
            return takePicture(step.text);
        case Step::clock:
            SharedClock::moveTo(int(step.seconds));
            clockMatters_ = true;
            return "";
        case Step::until:
        case Step::again:
            return "";  // they only say where to go on
    }
    return "";
}

// ---- hands

std::string Player::tap(const Step& step) {
    passUntil(nextTap_);
    Point pixel;
    std::string trouble = findSeen(step.places[0], step.seconds, pixel);
    if (!trouble.empty()) return trouble;
    input().fingerDown(kFinger, pixel.x, pixel.y);
    pass(kTapTime);
    input().fingerUp(kFinger, pixel.x, pixel.y);
    waitsSince_ = Clock::now();
    waitsAfter_ = "a tap";
    nextFrame_();
    nextTap_ = clockMilliseconds() + kTapDistance;
    return "";
}

std::string Player::drag(const Step& step) {
    Point from, to;
    std::string trouble = findSeen(step.places[0], 0, from);
    if (trouble.empty()) trouble = find(step.places[1], 0, to);
    if (!trouble.empty()) return trouble;

    input().fingerDown(kFinger, from.x, from.y);
    nextFrame_();
    const int64_t start = clockMilliseconds();
    for (double part = 0; part < 1 && !director().isEndRequested();) {
        part = std::min(1.0, double(clockMilliseconds() - start) / 1000 / std::max(step.seconds, 0.001));
        Point pixel = from + (to - from) * float(part);
        input().fingerMove(kFinger, pixel.x, pixel.y);
        nextFrame_();
    }
    input().fingerUp(kFinger, to.x, to.y);
    nextFrame_();
    return "";
}

std::string Player::type(const Step& step) {
    if (!input().getTextReceiver()) return kNoField;
    input().text(step.text.c_str());
    nextFrame_();
    return "";
}

// Each line is logged before it is played: whatever comes of it, the last ones tell how, and can be played
// again.
std::string Player::roam(const Step& step) {
    if (step.seed || !wanderer_) {
        const unsigned seed = step.seed.value_or(std::random_device()());
        wanderer_.emplace(seed);
        logLine("roam %g %u", step.seconds, seed);
    }
    for (const int64_t end = clockMilliseconds() + int64_t(step.seconds * 1000); clockMilliseconds() < end;) {
        std::istringstream line(wanderer_->next());
        logLine("%s", line.str().c_str());
        const auto steps = readScript("roam", line);
        if (!steps) return "that is no line of a script";
        roams_ = true;
        carryOut(steps->front());  // he may fail: that is not the game's fault
        roams_ = false;
        if (director().isEndRequested()) return kEnded;
        if (Object::countLiving() > kMostObjects) return "the game holds more and more objects";
        if (getHeapUse() > kMostMemory) return "the game takes more and more memory";
    }
    return "";
}

std::string Player::takePicture(const std::string& name) const {
    std::filesystem::path path = std::filesystem::path(pictures_) / name;
    std::error_code error;
    std::filesystem::create_directories(path.parent_path(), error);
    std::unique_ptr<Image> picture = view().takePicture();
    if (!picture || !picture->savePng(path.c_str())) return "can't write " + path.string();
    tell("picture " + path.string());
    return "";
}

// ---- eyes

void Player::noteScene() {
    Node* scene = director().getRunningScene();
    if (!scene || scene == scene_.get()) return;
    scene_ = scene;
    const std::chrono::duration<double> time = Clock::now() - waitsSince_;
    XString line;
    line.Format("%.2f s from %s to %s\n", time.count(), waitsAfter_, nameOf(scene).c_str());
    waits_ += line.c_str();
}

std::string Player::find(const Spot& place, double patience, Point& pixel) {
    if (!place.thing) {
        pixel = view().toFrame(place.point);
        return Rect({}, view().getFrameSize()).contains(pixel) ? "" : "that is beside the screen";
    }
    return await(patience, *place.thing, [&](const Screen& now) {
        Screen::Finding found = now.reach(*place.thing);
        pixel = found.pixel;
        return found.trouble;
    });
}

std::string Player::findSeen(const Spot& place, double patience, Point& pixel) {
    std::string trouble = find(place, patience, pixel);
    // It may still slide away from under his finger.
    bool moves = place.thing.has_value();
    const int64_t end = clockMilliseconds() + kLongestMotion;
    while (trouble.empty() && (moves || !canHaveSeen(pixel)) && !director().isEndRequested()) {
        const Point before = pixel;
        nextFrame_();
        trouble = find(place, 0, pixel);
        moves = pixel != before && clockMilliseconds() < end;
    }
    // The way out may have come there since he chose the place.
    return trouble.empty() && roams_ && !Wanderer::mayTouch(place.point) ? "that ends the game" : trouble;
}

// His patience never ends in the midst of a motion: what pops up, slides or fades is looked at once it rests,
// and what lies under a notice once that is gone.
std::string Player::await(double seconds, const Target& thing, const Look& look) {
    const int64_t end = clockMilliseconds() + int64_t(seconds * 1000);
    Screen::Pose before;
    for (;;) {
        const Screen screen;
        std::string trouble = look(screen);
        if (trouble.empty()) return trouble;
        if (director().isEndRequested()) return kEnded;  // by whoever ran out of patience with the script
        waiting_ = clockMilliseconds() < end;
        if (!waiting_) {
            Screen::Pose pose = screen.getPose(thing);
            const bool isCovered = Screen::isCover(trouble);
            const int64_t last = end + (isCovered ? kLongestNotice : kLongestMotion);
            if ((pose == before && !isCovered) || clockMilliseconds() >= last) return trouble;
            before = std::move(pose);
        }
        passUntilNextLook();
        waiting_ = false;
    }
}

// What comes over the screen catches the eye at once: it may be gone by the next look.
void Player::passUntilNextLook() {
    const int64_t nextLook = clockMilliseconds() + int64_t(kLookTime * 1000);
    const Weak<Node> front = findFrontLayer();
    while (clockMilliseconds() < nextLook && findFrontLayer() == front.get() && !director().isEndRequested())
        nextFrame_();
}

void Player::pass(double seconds) {
    passUntil(clockMilliseconds() + int64_t(seconds * 1000));
}

void Player::passUntil(int64_t time) {
    while (clockMilliseconds() < time && !director().isEndRequested())
        nextFrame_();
}

void Player::report(const Step& step, const std::string& trouble) const {
    tell(script_ + ":" + std::to_string(step.line) + ": " + step.source + "\n  " + trouble +
         "\non the screen:\n" + Screen().describe());
    std::string failure = takePicture(std::filesystem::path(script_).stem().string() + ".failed.png");
    if (!failure.empty()) tell(failure);
}
