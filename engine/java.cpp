// The Java side of a device as the game sees it.
#include "engine/java.h"

namespace engine {

constinit AwardQueryMaker makeAwardQuery = nullptr;

namespace {

std::unique_ptr<JavaSide>& javaSide() {
    static auto& side = *new std::unique_ptr<JavaSide>;
    return side;
}

int call(const char* method, char result, std::initializer_list<JavaValue> arguments) {
    return javaSide() ? javaSide()->call(method, result, {arguments.begin(), arguments.size()}) : 0;
}

}  // namespace

void setJavaSide(std::unique_ptr<JavaSide> side) {
    javaSide() = std::move(side);
}

DeviceNews& deviceNews() {
    static DeviceNews& news = *new DeviceNews;
    return news;
}

void callJava(const char* method, std::initializer_list<JavaValue> arguments) {
    call(method, 'V', arguments);
}

int askJavaNumber(const char* method, std::initializer_list<JavaValue> arguments) {
    return call(method, 'I', arguments);
}

bool askJava(const char* method, std::initializer_list<JavaValue> arguments) {
    return call(method, 'Z', arguments) != 0;
}

JavaAnswers& javaAnswers() {
    static JavaAnswers answers;
    return answers;
}

}  // namespace engine
