// The Java VM that has loaded the library, and texts on their way there and back.
#include "jni/java_vm.h"

#include <string>

#include "engine/text_layout.h"

namespace {

JavaVM* javaVm = nullptr;

// Leaves the VM together with its thread.
struct Membership {
    ~Membership() {
        if (joined) javaVm->DetachCurrentThread();
    }
    bool joined = false;
};

void appendUtf8(std::string& out, char32_t letter) {
    if (letter < 0x80) {
        out += char(letter);
        return;
    }
    int following = letter < 0x800 ? 1 : letter < 0x10000 ? 2 : 3;
    constexpr uint8_t kLeads[] = {0, 0xC0, 0xE0, 0xF0};
    out += char(kLeads[following] | (letter >> (6 * following)));
    while (following-- > 0) {
        out += char(0x80 | ((letter >> (6 * following)) & 0x3F));
    }
}

}  // namespace

void setJavaVm(JavaVM* vm) {
    javaVm = vm;
}

JNIEnv* getJavaEnvironment() {
    void* java = nullptr;
    if (!javaVm) return nullptr;
    if (javaVm->GetEnv(&java, JNI_VERSION_1_4) == JNI_EDETACHED) {
        thread_local Membership membership;
        membership.joined = javaVm->AttachCurrentThread(&java, nullptr) == JNI_OK;
    }
    return static_cast<JNIEnv*>(java);
}

jstring toJavaText(JNIEnv* java, const XString& text) {
    std::u16string units;
    for (const char *at = text, *end = at + text.GetLength(); at != end;) {
        char32_t letter = engine::readLetter(at, end);
        if (letter >= 0x10000) {
            units += char16_t(0xD7C0 + (letter >> 10));
            units += char16_t(0xDC00 + (letter & 0x3FF));
        } else {
            units += char16_t(letter);
        }
    }
    return java->NewString(reinterpret_cast<const jchar*>(units.data()), jsize(units.size()));
}

XString jstringToXString(JNIEnv* java, jstring text) {
    const jchar* units = text ? java->GetStringChars(text, nullptr) : nullptr;
    if (!units) return {};
    std::string bytes;
    for (const jchar *at = units, *end = units + java->GetStringLength(text); at != end;) {
        char32_t letter = *at++;
        bool high = letter >= 0xD800 && letter < 0xDC00, low = letter >= 0xDC00 && letter < 0xE000;
        if (high && at != end && *at >= 0xDC00 && *at < 0xE000) {
            letter = 0x10000 + ((letter - 0xD800) << 10) + (*at++ - 0xDC00);
        } else if (high || low) {
            letter = 0xFFFD;
        }
        appendUtf8(bytes, letter);
    }
    java->ReleaseStringChars(text, units);
    return XString(bytes.data(), int(bytes.size()));
}
