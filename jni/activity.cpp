// Between the game and the activity that hosts it: the game's calls go to static methods, the activity's
// natives come back as answers on the main thread.
#include "Classes/netpkt/award_notify_service.h"
#include "engine/application.h"
#include "engine/java.h"
#include "jni/java_vm.h"

using engine::answerGame;
using engine::JavaAnswers;
using engine::JavaValue;

namespace {

// Looks its method up at each call: the activity's class may be loaded anew.
class Activity : public engine::JavaSide {
public:
    int call(const char* method, char result, std::span<const JavaValue> arguments) override {
        JNIEnv* java = getJavaEnvironment();
        // Texts and the class are local references: the frame drops them all.
        if (!java || java->PushLocalFrame(jint(arguments.size()) + 4) != JNI_OK) return 0;
        int answer = callInFrame(java, method, result, arguments);
        if (java->ExceptionCheck()) {
            java->ExceptionClear();
            answer = 0;
        }
        java->PopLocalFrame(nullptr);
        return answer;
    }

private:
    static int callInFrame(JNIEnv* java, const char* method, char result,
                           std::span<const JavaValue> arguments) {
        jclass activity = java->FindClass("com/plumbridge/quarrymoor/QuarrymoorActivity");
        if (!activity) return 0;
        XString signature = "(";
        std::vector<jvalue> values;
        for (const JavaValue& argument : arguments) {
            jvalue value;
            if (const XString* text = argument.text()) {
                value.l = toJavaText(java, *text);
                signature += "Ljava/lang/String;";
            } else {
                value.i = *argument.number();
                signature += 'I';
            }
            values.push_back(value);
        }
        signature = signature + ')' + result;
        jmethodID id = java->GetStaticMethodID(activity, method, signature);
        if (!id) return 0;
        switch (result) {
            case 'I':
                return java->CallStaticIntMethodA(activity, id, values.data());
            case 'Z':
                return java->CallStaticBooleanMethodA(activity, id, values.data());
            default:
                java->CallStaticVoidMethodA(activity, id, values.data());
                return 0;
        }
    }
};

std::optional<XString> textOrNull(JNIEnv* java, jstring text) {
    if (!text) return std::nullopt;
    return jstringToXString(java, text);
}

}  // namespace

extern "C" {

JNIEXPORT jint JNI_OnLoad(JavaVM* vm, void*) {
    setJavaVm(vm);
    engine::setJavaSide(std::make_unique<Activity>());
    engine::makeAwardQuery = Tarnhold::AwardNotifyService::create;
    return JNI_VERSION_1_4;
}

#define NATIVE(result, name) JNIEXPORT result Java_com_plumbridge_quarrymoor_QuarrymoorActivity_##name

NATIVE(void, InputOver)(JNIEnv* java, jclass, jint field, jstring text) {
    answerGame(&JavaAnswers::InputOver, field, jstringToXString(java, text));
}

NATIVE(void, SetAuth)(JNIEnv* java, jclass, jstring auth) {
    answerGame(&JavaAnswers::SetAuth, jstringToXString(java, auth));
}

NATIVE(void, LoginAuth)(JNIEnv* java, jclass, jint kind, jstring password, jstring account, jstring label) {
    answerGame(&JavaAnswers::LoginAuth, kind, jstringToXString(java, password),
               jstringToXString(java, account), jstringToXString(java, label));
}

NATIVE(void, LogoutAuth)(JNIEnv*, jclass, jint delay) {
    answerGame(&JavaAnswers::LogoutAuth, delay);
}

NATIVE(void, ReturnGame)(JNIEnv*, jclass) {
    answerGame(&JavaAnswers::ReturnGame);
}

NATIVE(void, CreateAccountFast)(JNIEnv*, jclass) {
    answerGame(&JavaAnswers::CreateAccountFast);
}

NATIVE(void, SdkExitGame)(JNIEnv*, jclass) {
    answerGame(&JavaAnswers::SdkExitGame);
}

NATIVE(jint, EnableDataGather)(JNIEnv*, jclass) {
    return 0;
}

NATIVE(void, CreateAccount)(JNIEnv* java, jclass, jstring account, jstring password) {
    answerGame(&JavaAnswers::CreateAccount, jstringToXString(java, account),
               jstringToXString(java, password));
}

NATIVE(void, ChangeAccountPassword)
(JNIEnv* java, jclass, jstring account, jstring password, jint bind, jint outsideGame) {
    answerGame(&JavaAnswers::ChangeAccountPassword, jstringToXString(java, account),
               jstringToXString(java, password), bind, outsideGame);
}

NATIVE(void, PaymentSucceeded)(JNIEnv* java, jclass, jstring order, jdouble amount) {
    engine::reportPayment(jstringToXString(java, order), amount);
}

NATIVE(void, ReportSdkUpdate)(JNIEnv* java, jclass, jint code, jstring text) {
    answerGame(&JavaAnswers::ReportSdkUpdate, code, jstringToXString(java, text));
}

NATIVE(void, IABListInventory)(JNIEnv* java, jclass, jstring list) {
    answerGame(&JavaAnswers::IABListInventory, textOrNull(java, list));
}

NATIVE(void, IABBuyInventory)(JNIEnv* java, jclass, jint succeeded, jstring product, jstring receipt) {
    answerGame(&JavaAnswers::IABBuyInventory, succeeded, textOrNull(java, product),
               textOrNull(java, receipt));
}

// On the input thread: a key that waited for the next frame would come too late.
NATIVE(void, OnStickKeyChange)(JNIEnv*, jclass, jint state, jint keyCode) {
    if (engine::Application* application = engine::Application::getLaunched()) {
        application->OnStickKeyChange(state, keyCode);
    }
}

#undef NATIVE

}  // extern "C"
