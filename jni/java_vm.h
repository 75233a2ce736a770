// The Java VM that has loaded the library, and texts on their way there and back.
#pragma once

#include <jni.h>

#include "foundation/xstring.h"

void setJavaVm(JavaVM* vm);
// Of the present thread, which joins the VM when it has to; null without a VM.
JNIEnv* getJavaEnvironment();

// Through UTF-16, so that no text can end the VM: broken parts become replacement marks.
jstring toJavaText(JNIEnv* java, const XString& text);
XString jstringToXString(JNIEnv* java, jstring text);  // null gives ""
