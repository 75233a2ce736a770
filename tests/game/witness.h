// Listens to an event whose arguments are numbers, for as long as it lives.
#pragma once

#include <string>

#include "foundation/delegate.h"

class Witness {
public:
    template <class... Arguments>
    explicit Witness(Tovic::MultDelegate<void(Arguments...)>& event)
        : subscription_(event.subscribe([this](Arguments... arguments) {
              std::string numbers;
              ((numbers += (numbers.empty() ? "" : " ") + std::to_string(int64_t(arguments))), ...);
              calls_ += "(" + numbers + ")";
          })) {}
    Witness(const Witness&) = delete;

    // The calls since the last time: "(1 300 -200)(0 5 5)".
    std::string take() { return std::exchange(calls_, {}); }

private:
    std::string calls_;
    Tovic::Subscription subscription_;
};
