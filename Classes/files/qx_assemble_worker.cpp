// The worker that downloads resource packs and unpacks them, one after the other.
#include <algorithm>
#include <climits>
#include <cstdio>

#include "Classes/files/qx_assemble.h"
#include "engine/files.h"
#include "foundation/path.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

XString transferText(const char* title, int cur, int total) {
    if (total > 0)
        return translateFormat("%s(%d%%)......", title,
                               total > 10000 ? cur / (total / 100) : cur * 100 / total);
    switch (total) {
        case 0:
            return translateFormat("%s(0)......", title);
        case -1:
            return translate("下载数据包失败,无法获取文件");
        case -2:
            return translate("下载数据包失败,重定向文件失败");
        case -3:
            return translate("下载数据包失败,打开本地文件失败");
        case -4:
            return translate("下载数据包失败,写入本地文件失败");
        case -5:
        case -6:
            return translate("下载数据包失败,下载文件失败");
        default:
            return translateFormat("下载数据包失败,失败代码:%d", total);
    }
}

XString unzipText(UnzipResult fault) {
    switch (fault) {
        case UnzipResult::noArchive:
            return translate("解压数据包失败,无法打开压缩文件");
        case UnzipResult::fileNotOpened:
            return translate("解压数据包失败,打开本地文件失败");
        case UnzipResult::fileNotWritten:
            return translate("解压数据包失败,写入本地文件失败");
        default:
            return translate("解压数据包失败,无法读取压缩文件");
    }
}

}  // namespace

void AssembleManager::serve(Request request, Worker<Request>::Lock& lock) {
    AssembleState& state = packs_[request.pack].state;
    if (state == AssembleState::present)
        return finish(std::move(request), {1, 1, translate("数据包已经下载完毕")});

    state = AssembleState::downloading;
    cancelRequested_ = false;
    lock.unlock();
    DownloadEntry result = install(request);
    lock.lock();
    state = result.total == kFailed ? AssembleState::missing : AssembleState::present;
    if (state == AssembleState::present) installed_.push_back(folderOf(request.name));
    finish(std::move(request), std::move(result));
}

AssembleManager::DownloadEntry AssembleManager::install(const Request& request) {
    const char* title = titleOf(request.name);
    const XString archive = tempDir_ + request.name;
    if (!transfer(request, archive)) return {0, kFailed, failureText(request.name)};

    const UnzipResult result = _unzipAssemble(request, archive);
    if (result != UnzipResult::done) report(request, {0, int(result), unzipText(result)});
    if (result == UnzipResult::fileNotOpened || result == UnzipResult::fileNotWritten) {
        // The archive is good and stays for the next attempt.
        return {0, kFailed, translateFormat("下载%s时写入数据失败，请检查是否有足够的存储空间", title)};
    }
    remove(archive);
    if (result != UnzipResult::done) return {0, kFailed, translateFormat("%s数据损坏，请稍后重试", title)};
    return {100, 100, translateFormat("%s下载成功", title)};
}

// Every total is told one too high: with cur == total the pack would count as installed.
bool AssembleManager::transfer(const Request& request, const XString& archive) {
    const char* title = titleOf(request.name);
    DownloadEntry last;
    auto onProgress = [&](int cur, int total) {
        last = {cur, std::min(total, INT_MAX - 1) + 1, transferText(title, cur, total)};
        report(request, last);
        return cancelRequested_.load();
    };
    _tovicFileMakeSurePathExists(_tovicFileGetRootA(archive));
    const XString url = _tovicFileGetFullPathA(baseUrl_, request.name);
    if (!httpConnection_.GetFile(url, archive, bytesFetchedEarlier(archive), onProgress)) return false;
    report(request, {last.cur, last.total, translateFormat("%s下载完毕", title)});
    return true;
}

UnzipResult AssembleManager::_unzipAssemble(const Request& request, const XString& archive) {
    const char* title = titleOf(request.name);
    const XString folder = folderOf(request.name);
    engine::ZipArchive zip;
    if (!zip.open(archive)) return UnzipResult::noArchive;

    // The mark comes last: a pack that was cut short, even by the end of the process, never has it.
    remove(folder + kMark);
    std::vector entries = zip.entries();
    std::ranges::stable_partition(
        entries, [](const auto& entry) { return engine::cleanName(unzippedName(entry.name)) != kMark; });

    const int count = int(entries.size());
    for (int i = 0; i < count; ++i) {
        report(request, {i, count + 1, translateFormat("解压 %s(%d/%d)......", title, i, count)});
        if (i == count - 1) syncUnzipped();
        const UnzipResult result = unzipEntry(zip, entries[size_t(i)], folder);
        if (result != UnzipResult::done) return result;
    }
    report(request, {count, count + 1, translateFormat("解压 %s(完成)......", title)});
    return UnzipResult::done;
}

// Of the steps made between two frames only the last is worth showing.
void AssembleManager::report(const Request& request, DownloadEntry record) {
    if (!request.progress) return;
    record.progress = request.progress;
    std::lock_guard lock(worker_.mutex);
    if (record.isUnderWay() && !progress_.empty() && progress_.back().isUnderWay()) progress_.pop_back();
    progress_.push_back(std::move(record));
}

}  // namespace Tarnhold
