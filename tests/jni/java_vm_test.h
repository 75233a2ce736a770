// A real Java VM that has loaded the library. There is one in a process.
#pragma once

#include <gtest/gtest.h>
#include <jni.h>

#include <string>

#include "jni/java_vm.h"

class JavaVmTest : public testing::Test {
protected:
    static constexpr const char* kActivity = "com/plumbridge/quarrymoor/QuarrymoorActivity";

    JavaVmTest();
    ~JavaVmTest() override { java->PopLocalFrame(nullptr); }

    // Static methods of the stand-in classes, by their results: none, a text.
    void call(const char* className, const char* method, const char* signature, auto... arguments) {
        jclass found = java->FindClass(className);
        java->CallStaticVoidMethod(found, java->GetStaticMethodID(found, method, signature), arguments...);
        EXPECT_FALSE(java->ExceptionCheck()) << method;
    }
    std::string ask(const char* className, const char* method, const char* signature, auto... arguments) {
        jclass found = java->FindClass(className);
        jmethodID id = java->GetStaticMethodID(found, method, signature);
        jobject answer = java->CallStaticObjectMethod(found, id, arguments...);
        EXPECT_FALSE(java->ExceptionCheck()) << method;
        return jstringToXString(java, static_cast<jstring>(answer)).c_str();
    }
    jstring text(const char* plain) { return plain ? java->NewStringUTF(plain) : nullptr; }

    // What the activity has been called with since the last time.
    std::string takeCalls() { return ask(kActivity, "takeCalls", "()Ljava/lang/String;"); }
    // The number of updates and the result, or "refused".
    std::string askForAward(const char* first, const char* second, const char* profile);

    JNIEnv* const java;
};
