// On a desktop no dialog of the platform leaves the game waiting.
#include "host/java_stand_in.h"

#include "Classes/common/java_calls.h"
#include "engine/files.h"
#include "host/home_account.h"
#include "tests/engine/engine_test.h"

using namespace engine;

namespace {

using JavaStandInTest = EngineTest;
using Text = JavaAnswers::Text;

XString heard;

TEST_F(JavaStandInTest, EveryDialogIsAnswered) {
    setJavaSide(std::make_unique<JavaStandIn>());
    javaAnswers() = {
        .InputOver = [](int field, Text text) { heard.Format("input %d %s", field, text.c_str()); },
        .SetAuth = [](Text word) { heard = "platform " + word; },
        .LoginAuth = [](int code, Text, Text account,
                        Text) { heard.Format("login %d %s", code, account.c_str()); },
        .ReturnGame = [] { heard = "back"; },
        .ChangeAccountPassword = [](Text, Text, int bind,
                                    int out) { heard.Format("change %d %d", bind, out); },
        .PaymentSucceeded =
            [](Text order, int hundredths) {
                heard.Format("paid %s %d", order.Left(order.Find('#')).c_str(), hundredths / 100);
                forgetPayment(order);
            },
    };
    const std::pair<void (*)(), XString> dialogs[] = {
        {Tarnhold::GetRealAuth, "platform desktop"},
        {[] { Tarnhold::ShowLoginDialog(false, false, 2); },
         "login 1 " + accountOf(files().getWritableFolder()).name},
        {[] {
             callJava("ShowChangePasswordDialog", {2, 0, 1, "player"});
         },
         "change 0 1"},
        {[] { callJava("ShowUserCenter"); }, "back"},
        {[] {
             callJava("ShowInput", {5, "text"});
         },
         "input 5 text"},
        {[] { Tarnhold::PaymentAuth("hero", 6, "role", "order", "", ""); }, "paid order 6"},
        {[] { Tarnhold::PaymentAuthEx("hero", 30, "role", "jade", "1", "", "", ""); }, "paid jade 30"},
    };
    for (auto [open, answer] : dialogs) {
        open();
        frame();
        EXPECT_EQ(heard, answer);
    }
    javaAnswers() = {};
    setJavaSide(nullptr);
}

}  // namespace
