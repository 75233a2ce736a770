// The update's thread, its folders, and what it tells the screen.
#include "Classes/UI/Dialog/update/update_worker.h"

#include <filesystem>
#include <fstream>

#include "engine/files.h"
#include "foundation/log.h"
#include "foundation/path.h"
#include "foundation/translate.h"

namespace fs = std::filesystem;

namespace Tarnhold {

namespace {

// Lies in the temporary folder when that is the game's own, or was empty when the game began to use it. No
// other one is ever emptied.
constexpr char kOwnFolderMark[] = ".quarrymoor";

XString baseOf(const XString& url, const XString& platformFolder) {
    if (url.IsEmpty()) return url;
    XString base = _tovicFileGetFullPathA(url, platformFolder.IsEmpty() ? "pb" : platformFolder.c_str());
    base.TrimRight('/');
    return base;
}

// A version check has the same faults as a download, and its own words for them.
constexpr struct {
    int code;
    const char *ofCheck, *ofDownload;
} kFaults[] = {
    {-1, "检查更新失败,无法获取文件", "更新失败,无法获取文件"},
    {-2, "检查更新失败,重定向文件失败", "更新失败,重定向文件失败"},
    {-3, "检查更新失败,打开本地文件失败", "更新失败,打开本地文件失败"},
    {-4, "检查更新失败,写入本地文件失败", "更新失败,写入本地文件失败"},
    {-5, "检查更新失败,下载文件失败", "更新失败,下载文件失败"},
    {-6, "检查更新失败,下载文件失败", "更新失败,下载文件失败"},
    {-1002, "检查更新失败,打开文件错误", nullptr},
    {-1005, "检查更新失败,无有效更新服务器", nullptr},
    {-1006, "连接服务器失败,请重试.", nullptr},
    {-2001, nullptr, "更新失败,无法打开压缩文件"},
    {-2002, nullptr, "更新失败,打开本地文件失败"},
    {-2004, nullptr, "更新失败,无法读取压缩文件"},
};

XString faultText(int code, bool ofCheck) {
    for (const auto& fault : kFaults) {
        const char* text = ofCheck ? fault.ofCheck : fault.ofDownload;
        if (fault.code == code && text) return translate(text);
    }
    return ofCheck ? translateFormat("检查更新失败,失败代码:%d", code)
                   : translateFormat("更新失败,失败代码:%d", code);
}

}  // namespace

UpdateWorker::UpdateWorker(const XmlNode& config, const XString& platformWord)
    : downloads_(engine::files().getDownloadPath()),
      fetched_(engine::files().getFetchedFolder()),
      temporary_(engine::files().getTemporaryFolder()),
      packList_(engine::files().getWritableFolder() + "qm_client_pak2_file.xml"),
      platformWord_(platformWord) {
    const XString folder = config.FindAttribValueEx("Platform/Url");
    for (int at = 0; const XmlNode* server = config.FindNextNode(at, "Download");) {
        servers_.push_back({baseOf(server->FindAttribValue("Url"), folder),
                            baseOf(server->FindAttribValue("Url2"), folder)});
    }
    _tovicFileMakeSurePathExists(downloads_);
    _tovicFileMakeSurePathExists(temporary_);
    const bool isOwn = temporary_ == engine::files().getWritableFolder() + "temporary/";
    if (std::error_code error; isOwn || fs::is_empty(temporary_.c_str(), error))
        std::ofstream((temporary_ + kOwnFolderMark).c_str());
}

void UpdateWorker::_cleardir(const IsKept& isKept) const {
    std::error_code error;
    if (!fs::exists((temporary_ + kOwnFolderMark).c_str(), error))
        return logLine("%s is not emptied: others use it too", temporary_.c_str());
    emptyFolder(temporary_, [&](const XString& file) { return file == kOwnFolderMark || isKept(file); });
}

// Of a link in it only the link goes.
void UpdateWorker::emptyFolder(const XString& folder, const IsKept& isKept) {
    std::error_code error, leftBehind;
    for (fs::directory_iterator file(folder.c_str(), error); file != end(file); file.increment(error)) {
        if (!isKept(file->path().filename().c_str())) fs::remove_all(*file, leftBehind);
    }
}

XString UpdateWorker::urlOf(const XString& file) const {
    return file.Find("://") >= 1 ? file : _tovicFileGetFullPathA(baseUrl_, file);
}

bool UpdateWorker::turnToOtherAddress() {
    if (otherUrl_.IsEmpty() || stop_ || diskFails_) return false;
    std::swap(baseUrl_, otherUrl_);
    return true;
}

// ---- The thread

void UpdateWorker::start(Job job) {
    stop();
    stop_ = diskFails_ = false;
    takeNews();
    thread_.Start([this, job] {
        const uint32_t flags = (this->*job)();
        std::lock_guard lock(mutex_);
        news_.flags |= flags;
    });
}

// A transfer that begins after the connection was closed sees the flag in its first report.
void UpdateWorker::stop() {
    stop_ = true;
    connection_.Close();
    thread_.Join();
}

UpdateWorker::News UpdateWorker::takeNews() {
    std::lock_guard lock(mutex_);
    return std::exchange(news_, {});
}

void UpdateWorker::setProgress(int percent, const XString& text) {
    std::lock_guard lock(mutex_);
    news_ = {news_.flags | ProgressPending, percent, text};
}

uint32_t UpdateWorker::askForSpace() {
    return askToRetry(translate("无法保存更新数据，请检查是否有足够的存储空间，是否重试？"));
}

uint32_t UpdateWorker::askToRetry(const char* question, uint32_t also) {
    retryQuestion = question;
    return RetryPrompt | also;
}

// ---- Progress in words

int UpdateWorker::percentOf(int done, int total) {
    return total > 10000 ? done / (total / 100) : done * 100 / total;
}

bool UpdateWorker::onCheckUpdateCallback(int received, int total) {
    if (total >= 0)
        return showTransfer(received, total, "检查更新", translateFormat("检查更新(%d)......", received));
    showFault(total, true);
    return stop_;
}

bool UpdateWorker::onDownloadFileCallback(int received, int total) {
    if (total > 0) offset_ = received, length_ = total;
    return showTransfer(received, total, "下载数据中......",
                        translateFormat("下载数据中(%d)......", received));
}

bool UpdateWorker::onDownloadApkCallback(int received, int total) {
    if (total > 0) offset_ = received, length_ = total;
    return showTransfer(received, total, "下载安装包......",
                        translateFormat("下载安装包(%d)......", received));
}

bool UpdateWorker::onUnzipFileCallback(int done, int count) {
    setProgress(percentOf(done, count), translate("展开文件"));
    return stop_;
}

void UpdateWorker::showFault(int code, bool ofCheck) {
    constexpr int kNotOpened = -3, kNotWritten = -4;  // the local file
    diskFails_ |= code == kNotOpened || code == kNotWritten;
    setProgress(-1, faultText(code, ofCheck));
}

bool UpdateWorker::showTransfer(int received, int total, const char* starting, const XString& running) {
    constexpr int kWhole = -99;  // with no total; the numbers above it announce a connection
    if (total < 0) {
        showFault(total, false);
    } else if (total > 0) {
        setProgress(percentOf(received, total), running);
    } else if (received > kWhole) {
        setProgress(0, translate(starting));
    }
    return stop_;
}

}  // namespace Tarnhold
