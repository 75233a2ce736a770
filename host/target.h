// How a script calls the things on the screen.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/node.h"

// Names from the outside in, the last one for the thing itself: CShopLayer#5"Buy" is a text in what has the
// tag 5 in a shop.
class Target {
public:
    // Nothing when these are no names.
    static std::optional<Target> read(const std::string& word);

    // Any label fits a text: what can be read of it is another question.
    bool fits(const engine::Node* node) const;
    // Null for a control.
    const std::string* getText() const;
    std::vector<std::string> getClasses() const;

private:
    struct Name {
        enum Kind { ofClass, tag, text } kind;
        std::string word;  // a class or one of its bases, without namespace; or a part of a text
        int number = 0;    // the tag

        bool fits(const engine::Node* node) const;
    };

    std::vector<Name> names_;
};

// Class and tag, as a script can call it.
std::string nameOf(const engine::Node* node);
// False for the engine's own.
bool isGameClass(const engine::Node* node);
