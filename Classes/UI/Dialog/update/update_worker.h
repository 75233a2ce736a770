// The update screen's work with the network and the disk: one job at a time, on a thread of its own. It knows
// no nodes. Its jobs stand in update_worker_check.cpp, update_worker_patch.cpp and update_worker_package.cpp.
#pragma once

#include <atomic>
#include <functional>
#include <mutex>

#include "Classes/UI/Dialog/update/update_offer.h"
#include "Classes/common/thread.h"
#include "foundation/http.h"

namespace Tarnhold {

class UpdateWorker {
public:
    // What a job asks of the screen.
    enum UpdateFlagWord : uint32_t {
        ProgressPending = 0x1,
        UpdateFinished = 0x2,
        SaveResumeState = 0x4,
        PatchChosen = 0x8,
        ClientUpdateFound = 0x10,
        ClientDownloaded = 0x20,
        FirstRunCached = 0x40,
        StopWorker = 0x80,
        ClientDownloadFailed = 0x100,
        CheckAgain = 0x200,
        RetryPrompt = 0x400,
    };
    struct News {
        uint32_t flags = 0;
        int percent = -1;  // -1: the text alone
        XString text;
    };
    using Job = uint32_t (UpdateWorker::*)();  // answers with its flags
    using IsKept = std::function<bool(const XString& file)>;

    // It keeps what it needs of the configuration, and so never reads that from its thread.
    UpdateWorker(const XmlNode& config, const XString& platformWord);
    ~UpdateWorker() { stop(); }

    // ---- At any time

    void start(Job job);  // in place of the running one, whose news are dropped
    void stop();          // breaks off a transfer, and returns when the job has ended
    News takeNews();
    void setProgress(int percent, const XString& text);

    // ---- The jobs

    uint32_t _startCacheApk();        // copies the assets out of the installed package
    uint32_t _startCheckUpdate();     // asks the servers what is new
    uint32_t _startDownloadUpdate();  // fetches and applies the patch that the check has chosen
    uint32_t _startDownloadApk();     // fetches the client that it has found

    // ---- Only while no job runs

    bool isFirstRun() const;
    void saveBreakDownloading();  // so that the next start goes on where this one stopped
    void forgetTransfer() { offset_ = 0, length_ = -1; }
    void _cleardir(const IsKept& isKept) const;  // the temporary folder
    XString packagePath() const;

    UpdateOffer::Client client;
    XString retryQuestion, activityPanelFile;
    bool configChanged = false;  // or the translations: what a launch reads must be read again

private:
    struct Server {
        XString base, secondBase;
    };
    enum Fault {
        kListUnreadable = -1002,
        kNoServer = -1005,
        kServerUnreachable = -1006,
    };
    enum class Unpacked { damaged = -1, done, notWritten };

    uint32_t askToRetry(const char* question, uint32_t also = SaveResumeState);
    uint32_t askForSpace();
    XString urlOf(const XString& file) const;
    bool turnToOtherAddress();  // false when there is none, or it would not help

    bool fetchVersionFile(const XString& path);
    std::vector<versioninfo_tuple> loadAppliedPatches() const;  // the latest, and others of its number
    void fetchActivityPanel(const XmlNode& list);
    uint32_t choose(const UpdateOffer& offer);

    int loadExpectedLength(const XString& archive) const;
    bool isAsListed(const XString& archive) const;
    bool cameLikeThisBefore(const XString& archive) const;
    Unpacked _unzipUpdate(const XString& archive);
    bool saveUpdateCompleted() const;

    static void emptyFolder(const XString& folder, const IsKept& isKept);
    bool forgetOldPatches() const;  // whether there were any
    bool _cacheApk(const XString& package);
    bool handToInstaller(const XString& package);
    XString firstRunMarker() const;
    static bool isSafeEntryName(const XString& name);
    void replaceFetchedFile(const XString& entryName) const;
    bool listIfPack(const XString& name, bool asFirst) const;
    bool listNoPacks() const;

    // Each answers true to make its caller give up. A total below 0 is the code of a fault.
    bool onCheckUpdateCallback(int received, int total);
    bool onDownloadFileCallback(int received, int total);
    bool onDownloadApkCallback(int received, int total);
    bool onUnzipFileCallback(int done, int count);
    bool showTransfer(int received, int total, const char* starting, const XString& running);
    void showFault(int code, bool ofCheck);
    static int percentOf(int done, int total);

    const XString downloads_, fetched_, temporary_, packList_, platformWord_;
    std::vector<Server> servers_;
    XString baseUrl_, otherUrl_;  // of the server that has answered; it may have only one
    versioninfo_tuple patch_;     // or the new client, as far as its download goes
    std::vector<versioninfo_tuple> applied_;
    int offset_ = 0, length_ = -1;  // of the running download; -1: not known
    bool diskFails_ = false;        // then no other server or attempt will help
    HttpConnect connection_;

    Thread thread_;
    std::atomic<bool> stop_ = false;
    std::mutex mutex_;  // guards the news
    News news_;
};

}  // namespace Tarnhold
