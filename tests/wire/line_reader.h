// Compares a message with its line of values.txt, member by member.
#pragma once

#include <gtest/gtest.h>

#include <ranges>

#include "tests/wire/printer.h"

namespace Tarnhold {

// Among a class's members: whether those behind it travel.
struct If {
    bool travel;
};

// Names the members of a message, or of a class in one, in the order in which they travel.
#define FIELDS(Class, ...)                                                                      \
    template <>                                                                                 \
    struct Fields<Class> : Class {                                                              \
        explicit Fields(const Class& value) : Class(value) {}                                   \
        void compare(auto& reader) { reader.members(#__VA_ARGS__ __VA_OPT__(, ) __VA_ARGS__); } \
    };

template <class Class>
struct Fields;

class LineReader {
public:
    explicit LineReader(const std::string& line)
        : path_("message " + line.substr(0, line.find(' '))), rest_(line + ' ') {
        rest_.erase(0, rest_.find(' ') + 1);
    }

    template <class Message>
    void compare(const Message& message) {
        Fields<Message>(message).compare(*this);
        if (!failed_) EXPECT_EQ(rest_, "") << path_ << " has more values than members";
    }

    // `names` are those of the values, with commas between them.
    void members(std::string_view names, auto&&... values) {
        bool travel = true;
        auto next = [&]<class Value>(Value& value) {
            size_t length = std::min(names.find(','), names.size());
            if constexpr (std::is_same_v<Value, If>)
                travel = value.travel;
            else if (travel)
                member('.' + std::string(names.substr(0, length)), value);
            names.remove_prefix(std::min(length + 2, names.size()));
        };
        (next(values), ...);
    }

private:
    template <class Value>
    void member(const std::string& name, Value& value) {
        if (failed_) return;
        size_t outer = path_.size();
        path_ += name;
        Printer printer(0);
        if constexpr (std::integral<Value>) {
            // A member may have another sign than its word.
            if (Value(strtoull(rest_.c_str(), nullptr, 10)) == value)
                printer.line += ' ' + rest_.substr(0, rest_.find(' '));
            else
                printer.raw(value);
            expect(printer);
        } else if constexpr (std::is_same_v<Value, XString>) {
            expect(printer.text(value));
        } else if constexpr (std::is_same_v<Value, Bytes>) {
            expect(printer.binary(value));
        } else if constexpr (std::is_same_v<Value, float> || std::is_same_v<Value, _GUID>) {
            printer.raw(value);
            expect(printer);
        } else if constexpr (std::ranges::range<Value>) {
            // The number of an array's or a view's elements doesn't travel with them.
            size_t size = std::ranges::size(value);
            if constexpr (requires { value.clear(); }) member(".size()", size);
            size = 0;
            for (auto element : value) {
                member('[' + std::to_string(size++) + ']', element);
            }
        } else {
            Fields<Value>(value).compare(*this);
        }
        path_.resize(outer);
    }

    void expect(const Printer& printer) {
        std::string value = printer.line.substr(2) + ' ';
        failed_ = !rest_.starts_with(value);
        if (failed_) ADD_FAILURE() << path_ << " is " << value << "where the frame has " << rest_;
        if (!failed_) rest_.erase(0, value.size());
    }

    std::string path_, rest_;
    bool failed_ = false;
};

}  // namespace Tarnhold
