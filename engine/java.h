// The Java side of a device as the game sees it: methods to call by name, and what it answers.
#pragma once

#include <atomic>
#include <initializer_list>
#include <memory>
#include <optional>
#include <span>
#include <type_traits>
#include <variant>

#include "engine/platform.h"
#include "foundation/xstring.h"

namespace engine {

class JavaValue {
public:
    JavaValue(int number) : value_(number) {}
    JavaValue(const char* text) : value_(XString(text)) {}
    JavaValue(const XString& text) : value_(text) {}

    const int* number() const { return std::get_if<int>(&value_); }
    const XString* text() const { return std::get_if<XString>(&value_); }

private:
    std::variant<int, XString> value_;
};

class JavaSide {
public:
    virtual ~JavaSide() = default;
    // `result` is 'V' for none, 'I' for a number, 'Z' for yes or no. 0 when there is no such method.
    virtual int call(const char* method, char result, std::span<const JavaValue> arguments) = 0;
};

void setJavaSide(std::unique_ptr<JavaSide> side);

// What a phone's Java side tells of the device. On a desktop nobody changes it. Any thread reads it; the
// texts are there before the launch.
struct DeviceNews {
    std::atomic<int> battery = 5;  // 2 charging, 5 full, else on battery
    std::atomic<int> network = 1;  // 0 none, 1 Wi-Fi, 2 mobile
    XString package, storage;      // the installed package, and the folder for a downloaded one
};

DeviceNews& deviceNews();

// Static methods of the activity. Without a Java side nothing happens, and the answer is 0.
void callJava(const char* method, std::initializer_list<JavaValue> arguments = {});
int askJavaNumber(const char* method, std::initializer_list<JavaValue> arguments = {});
bool askJava(const char* method, std::initializer_list<JavaValue> arguments = {});

// What the Java side tells the game, on the main thread, in the order of its calls. The game puts its
// functions here; what it leaves out is dropped.
struct JavaAnswers {
    using Text = const XString&;
    using TextOrNull = const std::optional<XString>&;  // null has a meaning of its own

    void (*InputOver)(int field, Text text) = nullptr;
    void (*SetAuth)(Text auth) = nullptr;
    void (*LoginAuth)(int kind, Text password, Text account, Text label) = nullptr;
    void (*LogoutAuth)(int delay) = nullptr;
    void (*ReturnGame)() = nullptr;
    void (*CreateAccountFast)() = nullptr;
    void (*SdkExitGame)() = nullptr;
    void (*CreateAccount)(Text account, Text password) = nullptr;
    void (*ChangeAccountPassword)(Text account, Text password, int bind, int outsideGame) = nullptr;
    void (*PaymentSucceeded)(Text order, int hundredths) = nullptr;
    void (*ReportSdkUpdate)(int code, Text text) = nullptr;
    void (*IABListInventory)(TextOrNull list) = nullptr;
    void (*IABBuyInventory)(int succeeded, TextOrNull product, TextOrNull receipt) = nullptr;
};

JavaAnswers& javaAnswers();

// Any thread: `answerGame(&JavaAnswers::SetAuth, text)`.
template <class... Args>
void answerGame(void (*JavaAnswers::*answer)(Args...), std::type_identity_t<std::decay_t<Args>>... values) {
    postToMainThread([=] {
        if (auto function = javaAnswers().*answer) function(values...);
    });
}

// Any thread. The payment stays on disk, and each launch tells of it, until the game says that it is safe.
void reportPayment(const XString& order, double amount);
void deliverPayments();  // on the main thread
void forgetPayment(const XString& order);

// One question of the award service, which runs without the engine, on a thread of its own.
class AwardQuery {
public:
    virtual ~AwardQuery() = default;
    virtual bool update() = 0;  // false once it is over
    virtual XString getResult() const = 0;
};

// The game's; null until it has one. The query may be null, too.
using AwardQueryMaker = std::unique_ptr<AwardQuery> (*)(const XString& firstToken, const XString& secondToken,
                                                        const XString& profile);
extern constinit AwardQueryMaker makeAwardQuery;

}  // namespace engine
