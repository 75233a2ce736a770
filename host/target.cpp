// Reads the names in a script and finds out what fits them.
#include "host/target.h"

#include <cxxabi.h>

#include <charconv>
#include <cstdlib>
#include <memory>
#include <typeindex>
#include <unordered_map>

#include "engine/label.h"

using namespace engine;

namespace {

std::string fullName(const std::type_info& type) {
    int status;
    std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, &status),
                                                std::free);
    return name ? name.get() : type.name();
}

// Without namespace and template arguments.
std::string plainName(const std::type_info& type) {
    std::string name = fullName(type);
    name = name.substr(0, name.find('<'));
    return name.substr(name.rfind(':') + 1);
}

void addNames(const std::type_info& type, std::vector<std::string>& names) {
    names.push_back(plainName(type));
    if (auto single = dynamic_cast<const abi::__si_class_type_info*>(&type)) {
        addNames(*single->__base_type, names);
    } else if (auto many = dynamic_cast<const abi::__vmi_class_type_info*>(&type)) {
        for (unsigned i = 0; i < many->__base_count; ++i) {
            addNames(*many->__base_info[i].__base_type, names);
        }
    }
}

// The node's own class comes first, then all its bases.
const std::vector<std::string>& classNames(const Node* node) {
    static std::unordered_map<std::type_index, std::vector<std::string>> known;
    std::vector<std::string>& names = known[typeid(*node)];
    if (names.empty()) addNames(typeid(*node), names);
    return names;
}

bool isInName(char c) {
    return isalnum(static_cast<unsigned char>(c)) || c == '_';
}

}  // namespace

std::optional<Target> Target::read(const std::string& word) {
    Target target;
    const char *at = word.data(), *end = at + word.size();
    while (at != end) {
        if (*at == '"') {
            if (end - at < 3 || end[-1] != '"') return {};
            target.names_.push_back({Name::text, {at + 1, end - 1}});
            at = end;
        } else if (*at == '#') {
            Name name{Name::tag, {}};
            auto [next, error] = std::from_chars(at + 1, end, name.number);
            if (error != std::errc()) return {};
            target.names_.push_back(name);
            at = next;
        } else {
            const char* next = std::find_if_not(at, end, isInName);
            if (next == at || isdigit(*at)) return {};
            target.names_.push_back({Name::ofClass, {at, next}});
            at = next;
        }
    }
    if (target.names_.empty()) return {};
    return target;
}

const std::string* Target::getText() const {
    return names_.back().kind == Name::text ? &names_.back().word : nullptr;
}

std::vector<std::string> Target::getClasses() const {
    std::vector<std::string> classes;
    for (const Name& name : names_) {
        if (name.kind == Name::ofClass) classes.push_back(name.word);
    }
    return classes;
}

bool Target::Name::fits(const Node* node) const {
    if (kind == tag) return node->getTag() == number;
    if (kind == text) return dynamic_cast<const TextLabel*>(node);
    const std::vector<std::string>& names = classNames(node);
    return std::find(names.begin(), names.end(), word) != names.end();
}

// The node itself may have several of the names: that of its class and its tag.
bool Target::fits(const Node* node) const {
    if (!names_.back().fits(node)) return false;
    auto next = names_.rbegin() + 1;
    for (; node && next != names_.rend(); node = node->getParent()) {
        while (next != names_.rend() && next->fits(node))
            ++next;
    }
    return next == names_.rend();
}

std::string nameOf(const Node* node) {
    std::string name = classNames(node).front();
    if (node->getTag() != kNoTag) name += "#" + std::to_string(node->getTag());
    return name;
}

bool isGameClass(const Node* node) {
    return fullName(typeid(*node)).rfind("engine::", 0) != 0;
}
