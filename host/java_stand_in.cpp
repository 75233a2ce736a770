// Answers for the Java side on a desktop.
#include "host/java_stand_in.h"

#include "foundation/log.h"

using engine::answerGame;
using engine::JavaAnswers;

JavaStandIn::JavaStandIn() {
    setAnswer("ShowLoginDialog", [](auto) {
        answerGame(&JavaAnswers::LoginAuth, 1, "quarry", "player", "");
        return 0;
    });
    setAnswer("ShowUserCenter", [](auto) {
        answerGame(&JavaAnswers::ReturnGame);
        return 0;
    });
}

int JavaStandIn::call(const char* method, char, std::span<const engine::JavaValue> arguments) {
    logLine("java: %s", method);
    auto answer = answers_.find(method);
    return answer == answers_.end() ? 0 : answer->second(arguments);
}
