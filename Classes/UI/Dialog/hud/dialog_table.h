// Which dialogs the town's HUD can show, and how each is built.
#pragma once

#include <span>
#include <string_view>
#include <typeinfo>

namespace engine {
class Node;
}

namespace Tarnhold {

class CommonLayer;

struct DialogFactory {
    const std::type_info* type = nullptr;
    CommonLayer* (*build)(const char* path, engine::Node* parent) = nullptr;
};

struct DialogKind {
    enum Lifetime { kUntilClosed, kWithTheHud };

    std::string_view className;
    const char* layout = "";     // below ui/config/
    DialogFactory factory = {};  // none: it is only ever closed
    Lifetime lifetime = kUntilClosed;
};

std::span<DialogKind> dialogTable();

// Null for a dialog that is not in the game.
const DialogKind* findDialogKind(std::string_view className);
const DialogKind* findDialogKind(const std::type_info& type);

}  // namespace Tarnhold
