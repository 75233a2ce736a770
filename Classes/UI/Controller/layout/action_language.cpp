// From the text of an action to the engine's action. Whatever is malformed builds nothing.
#include "Classes/UI/Controller/layout/action_language.h"

#include <algorithm>
#include <cmath>

#include "Classes/UI/Controller/controls/CommonSprite.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/callback_protocols.h"
#include "Classes/common/split_string.h"
#include "Classes/map/node_actions.h"
#include "engine/actions.h"

using namespace engine;

namespace Tarnhold {

namespace {

// ---- verbs that take numbers; the first is the duration

struct Numbers {
    float operator[](size_t at) const { return values[at]; }
    Point point(size_t at) const { return {values[at], values[at + 1]}; }
    int whole(size_t at) const { return int(std::fmin(std::fmax(values[at], 0), 1e9f)); }
    uint8_t byte(size_t at) const { return uint8_t(whole(at)); }
    Rgb colour(size_t at) const { return {byte(at), byte(at + 1), byte(at + 2)}; }
    Cubic curve() const { return {point(1), point(3), point(5)}; }

    std::vector<float> values;
};
using N = const Numbers&;

template <class Scale>
Action* scale(N n) {
    if (n.values.size() > 3) return nullptr;
    return Scale::create(n[0], {n[1], n.values.back()});
}

const struct NumberVerb {
    std::string_view name;
    size_t least;
    Action* (*build)(N);
} kNumberVerbs[] = {
    // clang-format off
    {"show",        0, [](N) -> Action*   { return Show::create(); }},
    {"hide",        0, [](N) -> Action*   { return Hide::create(); }},
    {"delay",       1, [](N n) -> Action* { return Delay::create(n[0]); }},
    {"fadein",      1, [](N n) -> Action* { return FadeIn::create(n[0]); }},
    {"fadeout",     1, [](N n) -> Action* { return FadeOut::create(n[0]); }},
    {"moveby",      3, [](N n) -> Action* { return MoveBy::create(n[0], n.point(1)); }},
    {"moveto",      3, [](N n) -> Action* { return MoveTo::create(n[0], n.point(1)); }},
    {"jumpby",      5, [](N n) -> Action* { return JumpBy::create(n[0], n.point(1), n[3], n.whole(4)); }},
    {"jumpto",      5, [](N n) -> Action* { return JumpTo::create(n[0], n.point(1), n[3], n.whole(4)); }},
    {"bezierby",    7, [](N n) -> Action* { return CubicMoveBy::create(n[0], n.curve()); }},
    {"bezierto",    7, [](N n) -> Action* { return CubicMoveTo::create(n[0], n.curve()); }},
    {"scaleto",     2, scale<ScaleTo>},
    {"scaleby",     2, scale<ScaleBy>},
    {"rotateto",    2, [](N n) -> Action* { return RotateTo::create(n[0], n[1]); }},
    {"rotateby",    2, [](N n) -> Action* { return RotateBy::create(n[0], n[1]); }},
    {"tintto",      4, [](N n) -> Action* { return TintTo::create(n[0], n.colour(1)); }},
    {"tintby",      4, [](N n) -> Action* { return TintBy::create(n[0], {n[1], n[2], n[3]}); }},
    {"color",       7, [](N n) -> Action* { return ColorTintAction::create(n[0], n.colour(1), n.colour(4)); }},
    {"opa",         3, [](N n) -> Action* { return ColorAlphaAction::create(n[0], n.byte(1), n.byte(2)); }},
    {"blink",       2, [](N n) -> Action* { return Blink::create(n[0], n.whole(1)); }},
    {"orbitcamera", 7, [](N n) -> Action* { return Turn::create(n[0], n[3], n[4]); }},
    // clang-format on
};

// ---- verbs that take actions, a name or nothing

TimedAction* buildTimed(const XString& text, Node* node) {
    return dynamic_cast<TimedAction*>(UIXMLMgr::createActionFromString(text, node));
}

template <class Composite>
Action* compose(const XString& arguments, Node* node) {
    std::vector<XString> items;
    SplitMethodAndParamToVector(arguments, items);
    std::vector<Action*> parts;
    for (const XString& item : items) {
        if (Action* part = UIXMLMgr::createActionFromString(item, node)) parts.push_back(part);
    }
    return parts.empty() ? nullptr : Composite::create(parts);
}

template <auto wrap>
Action* aroundTimed(const XString& arguments, Node* node) {
    TimedAction* inner = buildTimed(arguments, node);
    return inner ? wrap(inner) : nullptr;
}

Action* repeat(const XString& arguments, Node* node) {
    std::vector<XString> items;
    TimedAction* pass =
        SplitMethodAndParamToVector(arguments, items) >= 2 ? buildTimed(items[0], node) : nullptr;
    constexpr int kMostPasses = 65535;  // a pass may take no time, and then all run in one frame
    return pass ? Repeat::create(pass, std::min(atoi(items[1]), kMostPasses)) : nullptr;
}

Action* reverse(const XString& arguments, Node* node) {
    Action* inner = UIXMLMgr::createActionFromString(arguments, node);
    return inner && !dynamic_cast<RepeatForever*>(inner) ? inner->reverse() : nullptr;
}

Action* replayFrames(const XString&, Node* node) {
    auto* sprite = dynamic_cast<CommonSprite*>(node);
    return sprite && sprite->storedAction ? sprite->storedAction->copy() : nullptr;
}

Action* callByName(const XString& name, Node* node) {
    for (; node; node = node->getParent()) {
        auto* dialog = dynamic_cast<ActionCallbackProtocol*>(node);
        if (ActionSelector method = dialog ? dialog->getActionCallBackFunc(name) : nullptr)
            return Call::create(Callback<>(node, method));
    }
    return nullptr;
}

const struct TextVerb {
    std::string_view name;
    Action* (*build)(const XString& arguments, Node* node);
} kTextVerbs[] = {
    {"sequence", compose<Sequence>},
    {"spawn", compose<Group>},
    {"repeatforever", aroundTimed<RepeatForever::create>},
    {"easeout", aroundTimed<Ease::backOut>},
    {"easein", aroundTimed<Ease::backIn>},
    {"repeat", repeat},
    {"reverse", reverse},
    {"tpxml", replayFrames},
    {"callfunc", callByName},
};

}  // namespace

int SplitMethodAndParamToVector(const XString& text, std::vector<XString>& items) {
    constexpr int kShortestPlainItem = 3;
    items.clear();
    const int length = text.GetLength();
    int start = 0, depth = 0;
    bool inCall = false;
    for (int at = 0; at < length; ++at) {
        const char letter = text.c_str()[at];
        if (letter == ',' && !inCall) {
            if (at - start >= kShortestPlainItem) items.push_back(text.Mid(start, at - start));
            start = at + 1;
        } else if (letter == '(') {
            inCall = inCall || at > start;
            ++depth;
        } else if (letter == ')' && inCall && --depth == 0) {
            items.push_back(text.Mid(start, at + 1 - start));
            start = at + 2;  // behind the comma
            inCall = false;
        }
    }
    if (start < length) items.push_back(text.Mid(start, length - start));
    return int(items.size());
}

Action* UIXMLMgr::createActionFromString(const XString& text, Node* node) {
    const int open = text.Find('('), close = text.ReverseFind(')');
    if (open < 1 || close < open) return nullptr;
    const std::string_view name(text.c_str(), size_t(open));
    const XString arguments = text.Mid(open + 1, close - open - 1);

    if (auto verb = std::ranges::find(kTextVerbs, name, &TextVerb::name); verb != std::end(kTextVerbs))
        return verb->build(arguments, node);

    const auto verb = std::ranges::find(kNumberVerbs, name, &NumberVerb::name);
    if (verb == std::end(kNumberVerbs)) return nullptr;
    Numbers numbers;
    SplitStringToFloatVector(arguments, ',', numbers.values, true);
    const bool onlyCommas = numbers.values.empty() && !arguments.IsEmpty();
    return onlyCommas || numbers.values.size() < verb->least ? nullptr : verb->build(numbers);
}

bool UIXMLMgr::setActionFromString(Node* node, const XString& text) {
    Action* action = node ? createActionFromString(text, node) : nullptr;
    if (action) node->runAction(action);
    return action != nullptr;
}

}  // namespace Tarnhold
