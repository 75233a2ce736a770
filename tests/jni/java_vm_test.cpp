// The fixture of the tests with Java.
#include "tests/jni/java_vm_test.h"

#include <cstdlib>

#include "engine/platform.h"

// The VM handles its own memory faults and never frees all that it has.
extern "C" const char* __asan_default_options() {
    return "handle_segv=0:allow_user_segv_handler=1:detect_leaks=0";
}

namespace {

JNIEnv* startVm() {
    static JNIEnv* java = [] {
        std::string classes = "-Djava.class.path=" JAVA_CLASSES;
        char checks[] = "-Xcheck:jni";
        JavaVMOption options[] = {{classes.data(), nullptr}, {checks, nullptr}};
        JavaVMInitArgs arguments = {JNI_VERSION_1_4, 2, options, JNI_FALSE};
        JavaVM* vm = nullptr;
        void* environment = nullptr;
        if (JNI_CreateJavaVM(&vm, &environment, &arguments) != JNI_OK) abort();
        return static_cast<JNIEnv*>(environment);
    }();
    return java;
}

}  // namespace

JavaVmTest::JavaVmTest() : java(startVm()) {
    java->PushLocalFrame(256);  // for the classes and texts of a test
    call(kActivity, "load", "(Ljava/lang/String;)V", text(QUARRYMOOR_LIBRARY));
    engine::acceptPostedCalls(true);
}

std::string JavaVmTest::askForAward(const char* first, const char* second, const char* profile) {
    return ask("com/plumbridge/quarrymoor/AwardNotifyService", "ask",
               "(Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;)Ljava/lang/String;", text(first),
               text(second), text(profile));
}
