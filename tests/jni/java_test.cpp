// The library in a real Java VM: calls go both ways, whatever their texts hold.
#include "engine/java.h"
#include "engine/application.h"
#include "engine/files.h"
#include "tests/jni/java_vm_test.h"

using namespace engine;

namespace {

class JavaTest : public JavaVmTest {
protected:
    JavaTest() { diary().clear(); }

    static std::string& diary() {
        static std::string text;
        return text;
    }
    static void note(const char* name, std::initializer_list<JavaValue> values = {}) {
        diary() += name;
        for (const JavaValue& value : values) {
            diary() += ' ';
            diary() += value.text() ? value.text()->c_str() : std::to_string(*value.number());
        }
        diary() += '\n';
    }
    static JavaValue orNull(const std::optional<XString>& text) { return text ? *text : XString("null"); }
};

TEST_F(JavaTest, TheGameCallsTheActivity) {
    callJava("PauseGame");
    callJava("ShowLoginDialog", {0, 0, 2});
    callJava("ShowInput", {-7, "林小满 😀"});
    callJava("ShowInput", {1, "broken \xF0\x9F end \xFF"});
    callJava("PaymentAuth", {"a", "", 600, nullptr, "d", "e"});
    EXPECT_EQ(takeCalls(),
              "PauseGame[]\nShowLoginDialog[0, 0, 2]\nShowInput[-7, 林小满 😀]\n"
              "ShowInput[1, broken \uFFFD end \uFFFD]\nPaymentAuth[a, , 600, , d, e]\n");
    EXPECT_EQ(askJavaNumber("IABEnable"), 7);
    EXPECT_TRUE(askJava("GuideRegisterAsFormalMember"));

    EXPECT_EQ(askJavaNumber("NoSuchMethod", {"text"}), 0);
    callJava("AuthBack");  // throws
    callJava("PauseGame");
    EXPECT_EQ(takeCalls(), "PauseGame[]\n") << "a fault in one call leaves the next alone";
}

class KeyWitness : public Application {
public:
    bool onLaunch() override { return true; }
    void OnStickKeyChange(int state, int keyCode) override { key = state * 1000 + keyCode; }
    int key = 0;
};

TEST_F(JavaTest, AnswersReachTheMainThreadInOrder) {
    KeyWitness application;
    using Text = JavaAnswers::Text;
    using TextOrNull = JavaAnswers::TextOrNull;
    javaAnswers() = {
        .InputOver =
            [](int field, Text text) {
                note("input", {field, text});
            },
        .SetAuth = [](Text auth) { note("auth", {auth}); },
        .LoginAuth =
            [](int kind, Text a, Text b, Text c) {
                note("login", {kind, a, b, c});
            },
        .LogoutAuth = [](int delay) { note("logout", {delay}); },
        .ReturnGame = [] { note("return"); },
        .CreateAccountFast = [] { note("fast"); },
        .SdkExitGame = nullptr,  // dropped
        .CreateAccount =
            [](Text a, Text b) {
                note("create", {a, b});
            },
        .ChangeAccountPassword =
            [](Text a, Text b, int bind, int out) {
                note("change", {a, b, bind, out});
            },
        .PaymentSucceeded =
            [](Text order, int hundredths) {
                note("paid", {order, hundredths});
                forgetPayment(order);
            },
        .ReportSdkUpdate =
            [](int code, Text text) {
                note("update", {code, text});
            },
        .IABListInventory = [](TextOrNull list) { note("list", {orNull(list)}); },
        .IABBuyInventory =
            [](int ok, TextOrNull a, TextOrNull b) {
                note("buy", {ok, orNull(a), orNull(b)});
            },
    };
    call(kActivity, "OnStickKeyChange", "(II)V", 1, 97);
    EXPECT_EQ(application.key, 0) << "it may still be under construction";
    ASSERT_TRUE(application.launch());
    engine::files().setWritableFolder(testing::TempDir().c_str());
    call(kActivity, "answerFromAnotherThread", "()V");
    EXPECT_EQ(diary(), "") << "nothing runs on the device's thread";
    EXPECT_EQ(application.key, 1096) << "but keys do";
    runPostedCalls();
    EXPECT_EQ(
        diary(),
        "input 3 林😀\nauth \nlogin 1 password account label\nlogout -5\nreturn\nfast\n"
        "create account password\nchange account password 1 0\npaid order 1999\nupdate 2 half \uFFFD pair\n"
        "list null\nbuy 1 jade null\n");
    EXPECT_EQ(takeCalls(), "EnableDataGather[0]\n");
    javaAnswers() = {};
}

// Over after two updates; answers with its tokens.
class Query : public AwardQuery {
public:
    explicit Query(const XString& text) : text_(text) { ++living; }
    ~Query() override { --living; }
    bool update() override { return updates_++ < 2; }
    XString getResult() const override { return text_; }

    static inline int living = 0;

private:
    XString text_;
    int updates_ = 0;
};

TEST_F(JavaTest, TheAwardServiceAsksThroughHandles) {
    auto ask = [this](const char* first, const char* second) { return askForAward(first, second, nullptr); };
    AwardQueryMaker theGames = std::exchange(makeAwardQuery, nullptr);
    EXPECT_EQ(ask("a", "b"), "refused") << "nobody makes queries";
    makeAwardQuery = [](const XString& first, const XString& second,
                        const XString& profile) -> std::unique_ptr<AwardQuery> {
        return std::make_unique<Query>(first + second + profile);
    };
    EXPECT_EQ(ask("a", "b"), "2 ab");
    EXPECT_EQ(ask("", ""), "2 null") << "no award";
    EXPECT_EQ(ask(nullptr, "b"), "refused");
    EXPECT_EQ(Query::living, 0);
    makeAwardQuery = theGames;
}

}  // namespace
