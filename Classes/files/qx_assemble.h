// Resource packs: zip archives that are fetched over HTTP when the player first needs them. Each is unpacked
// into a folder of its own, in which the engine then finds its files like any others.
#pragma once

#include <atomic>
#include <vector>

#include "Classes/files/unzip.h"
#include "foundation/delegate.h"
#include "foundation/http.h"
#include "foundation/worker.h"
#include "foundation/xstring.h"

namespace Tarnhold {

enum class AssembleState { downloading = -1, missing, present, unlisted };

struct AssembleInfo {
    XString name;  // of the archive
    AssembleState state = AssembleState::missing;
    int level = 0;   // wanted from this player level on
    XString length;  // as the player reads it: "2M"
};

// Main thread only; one worker downloads and unpacks.
class AssembleManager {
public:
    // Called from Update(). A request ends with cur == total above 0 when the pack is there, or else with the
    // total kFailed. Before that, a total above 0 tells how far it is, and any other comes with a fault's
    // text.
    using Progress = Tovic::Delegate<void(int cur, int total, const XString& text)>;
    static constexpr int kFailed = -1001;

    ~AssembleManager() { Destroy(); }

    // False, and no packs, without a list for this version of the client.
    bool Initialize(const XString& listPath);
    AssembleState GetAssembleState(const XString& name, XString* length = nullptr) const;
    std::vector<AssembleInfo> GetAssemblesByLevel(int level) const;

    // Returns the pack's state. Only a missing one is queued.
    AssembleState DownloadAssemble(const XString& name, const Progress& progress);
    // The running transfer and all waiting requests fail. What has arrived is kept for the next time.
    void CancelDownloadAssemble(bool wait);
    void Destroy();  // cancels and waits; nobody hears of it
    void Update();

    // What the player reads in place of the archive's name: its translation, if it has one.
    static const char* titleOf(const XString& name);
    static XString failureText(const XString& name);

private:
    static constexpr const char* kMark = "mark.txt";  // a pack whose folder has it is whole

    struct DownloadEntry {
        int cur = 0, total = 0;
        XString text;
        Progress progress = {};

        bool isUnderWay() const { return total > 0 && cur != total; }
    };
    struct Request {
        size_t pack;
        XString name;
        Progress progress;
    };

    void addPack(AssembleInfo pack);
    size_t indexOf(const XString& name) const;
    XString folderOf(const XString& name) const;
    void finish(Request request, DownloadEntry result);

    // The worker's
    void serve(Request request, Worker<Request>::Lock& lock);
    DownloadEntry install(const Request& request);
    bool transfer(const Request& request, const XString& archive);
    UnzipResult _unzipAssemble(const Request& request, const XString& archive);
    void report(const Request& request, DownloadEntry record);

    XString baseUrl_, packRoot_, tempDir_;  // these change only while there is no worker
    HttpConnect httpConnection_;
    std::atomic<bool> cancelRequested_ = false;  // for the request in hand

    // Guarded by the worker's mutex.
    std::vector<AssembleInfo> packs_;
    std::vector<DownloadEntry> progress_;
    std::vector<XString> installed_;  // folders whose files may be cached in an older form

    Worker<Request> worker_{[this](Request request, auto& lock) { serve(std::move(request), lock); }};
};

}  // namespace Tarnhold
