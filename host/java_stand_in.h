// Answers for the Java side on a desktop, so that the game can be played without one.
#pragma once

#include "engine/java.h"

// Logs the name of each call, never what it carries. Every dialog is answered at once: the login with the
// home's account, a payment as paid, an input with the text that it had. A logout needs no answer.
class JavaStandIn : public engine::JavaSide {
public:
    int call(const char* method, char result, std::span<const engine::JavaValue> arguments) override;
};
