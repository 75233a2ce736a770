// Looks for controls with the search that every touch takes: nothing needs to be drawn for that.
#include "host/wanderer.h"

#include <set>

#include "engine/director.h"
#include "engine/label.h"
#include "engine/view.h"
#include "foundation/translate.h"
#include "host/target.h"

using namespace engine;

namespace {

constexpr int kLooks = 250;  // places that he looks at before each tap: a small button has a few of them
constexpr const char* kTexts[] = {
    "林",     "欧阳WWW",   "1",
    "0",      "-1",        "9999999999",
    "%s%d%n", "<a> & \\n", "很长很长的一句话，说也说不完，写也写不下",
};

bool endsTheGame(const Node* control) {
    auto label = dynamic_cast<const TextLabel*>(control);
    if (label && label->getShownText() == translate("退出游戏")) return true;
    auto children = control->getChildren();
    return std::ranges::any_of(*children, [](const Node* child) {
        return !(child->getTouchFlags() & touch::kClick) && endsTheGame(child);
    });
}

Node* findControl(Point point) {
    Scene* scene = director().getRunningScene();
    Node* hit = scene->qmGetChildNodeFromPoint(scene->toNode(point), touch::kClick | touch::kSearchChildren);
    return hit == scene ? nullptr : hit;
}

// From the outside in, without what merely groups: buttons often have no name of their own.
std::string pathOf(const Node* node) {
    std::string path = nameOf(node);
    while ((node = node->getParent())) {
        const std::string name = nameOf(node);
        if (isGameClass(node) && !name.starts_with("Common")) path = name + " " + path;
    }
    return path;
}

std::string write(Point point) {
    return std::to_string(int(point.x)) + "," + std::to_string(int(point.y));
}

}  // namespace

// A finger finds buttons that are a little beside it, too.
bool Wanderer::mayTouch(Point point) {
    constexpr float kReach = 15;
    for (const float x : {0.0f, -kReach, kReach}) {
        for (const float y : {0.0f, -kReach, kReach}) {
            const Node* control = findControl(point + Point{x, y});
            if (control && endsTheGame(control)) return false;
        }
    }
    return true;
}

Point Wanderer::anyPoint() {
    const Point origin = view().getVisibleOrigin();
    const Size size = view().getVisibleSize();
    for (;;) {
        const Point point{origin.x + 1 + float(below(int(size.width) - 2)),
                          origin.y + 1 + float(below(int(size.height) - 2))};
        if (mayTouch(point)) return point;
    }
}

std::string Wanderer::anyPlace() {
    return write(anyPoint());
}

std::string Wanderer::anyControl() {
    std::set<const Node*> seen;
    std::vector<std::pair<Point, std::string>> found;
    std::vector<double> weights;
    for (int i = 0; i < kLooks; ++i) {
        const Point point = anyPoint();
        const Node* control = findControl(point);
        if (!control || !seen.insert(control).second) continue;
        found.emplace_back(point, pathOf(control));
        weights.push_back(1.0 / (1 + tries_[found.back().second]));
    }
    if (found.empty()) return anyPlace();
    const auto& [point, name] =
        found[std::discrete_distribution<size_t>(weights.begin(), weights.end())(random_)];
    ++tries_[name];
    return write(point) + "  # " + name;
}

std::string Wanderer::next() {
    const std::string seconds = std::to_string(below(25) / 10.0).substr(0, 3);
    // A login takes real time, and the back key would end the game there.
    const bool atTheGate = nameOf(director().getRunningScene()) == "LoginScene";
    if (atTheGate && below(3) == 0) return "wait CMainGameLayer 4";

    const int mood = below(100);
    if (mood < 60) return "tap " + anyControl();
    if (mood < 66) return "tap " + anyPlace();
    if (mood < 70) return "drag " + anyPlace() + " " + anyPlace() + " " + seconds;
    if (mood < 76) {  // a long press
        const std::string place = anyPlace();
        return "drag " + place + " " + place + " " + seconds;
    }
    if (mood < 84 && !atTheGate) return "key back";
    if (mood < 85) return "key menu";
    if (!input().getTextReceiver()) return "wait " + seconds;
    return mood < 88 ? "key clear" : std::string("type \"") + kTexts[below(std::size(kTexts))] + '"';
}
