// The background service that asks whether an award waits for the player. Its queries are handles to Java:
// direct buffers over the native object.
#include "engine/java.h"
#include "jni/java_vm.h"

using engine::AwardQuery;

namespace {

AwardQuery* queryOf(JNIEnv* java, jobject handle) {
    return handle ? static_cast<AwardQuery*>(java->GetDirectBufferAddress(handle)) : nullptr;
}

}  // namespace

extern "C" {

#define NATIVE(result, name) JNIEXPORT result Java_com_plumbridge_quarrymoor_AwardNotifyService_##name

NATIVE(jobject, CreateQuery)(JNIEnv* java, jobject, jstring first, jstring second, jstring profile) {
    if (!first || !second || !engine::makeAwardQuery) return nullptr;
    auto query = engine::makeAwardQuery(jstringToXString(java, first), jstringToXString(java, second),
                                        jstringToXString(java, profile));
    return query ? java->NewDirectByteBuffer(query.release(), sizeof(AwardQuery)) : nullptr;
}

NATIVE(jboolean, UpdateQuery)(JNIEnv* java, jobject, jobject handle) {
    AwardQuery* query = queryOf(java, handle);
    return query && query->update();
}

NATIVE(jstring, FinishedQuery)(JNIEnv* java, jobject, jobject handle) {
    AwardQuery* query = queryOf(java, handle);
    XString result = query ? query->getResult() : XString();
    return result.IsEmpty() ? nullptr : toJavaText(java, result);
}

NATIVE(void, DestroyQuery)(JNIEnv* java, jobject, jobject handle) {
    delete queryOf(java, handle);
}

#undef NATIVE

}  // extern "C"
