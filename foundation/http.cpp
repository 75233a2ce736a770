// The HTTP client: one connection a request, resumed and redirected downloads.
#include "foundation/http.h"

#include <poll.h>
#include <strings.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <charconv>
#include <climits>
#include <cstdio>
#include <memory>
#include <string>

#include "foundation/socket.h"

namespace {

constexpr int receiveTimeout = 5000;  // milliseconds
constexpr int attempts = 4;

bool startsWith(std::string_view text, std::string_view start) {
    return text.size() >= start.size() && strncasecmp(text.data(), start.data(), start.size()) == 0;
}

std::string_view trim(std::string_view text) {
    text.remove_prefix(std::min(text.find_first_not_of(" \t\r"), text.size()));
    return text.substr(0, text.find_last_not_of(" \t\r") + 1);
}

// The number at the start of a text; -1 when there is none that fits.
int numberAt(std::string_view text) {
    int number = -1;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && number >= 0 ? number : -1;
}

struct Url {
    std::string host;
    int port = 80;
    std::string path;

    bool parse(std::string_view text);
};

// protocol://user:password@host:port/folder/file. A file without a folder is asked for with two slashes.
bool Url::parse(std::string_view text) {
    size_t protocol = text.find("://");
    if (protocol == text.npos) return false;
    text.remove_prefix(protocol + 3);
    size_t separator = text.find_first_of("/\\");
    if (separator == text.npos) return false;

    std::string_view server = text.substr(0, separator);
    server.remove_prefix(server.rfind('@') + 1);
    size_t colon = std::min(server.find(':'), server.size());
    host = server.substr(0, colon);
    port = colon < server.size() ? numberAt(server.substr(colon + 1)) : 80;

    path = text.substr(separator + 1);
    size_t folderEnd = path.rfind('/');
    if (folderEnd == path.npos) folderEnd = path.rfind('\\');
    if (folderEnd == path.npos) {
        path.insert(0, "/");
    } else {
        path[folderEnd] = '/';
    }
    path.insert(0, "/");
    return true;
}

}  // namespace

struct HttpConnect::Download {
    const char* localPath;
    int offset;  // bytes that the local file has
    const Progress& progress;
    Url url;
    int discarded = 0;  // bytes that it had before the download started again

    bool report(int done, int total) const { return progress && progress(done, total); }
    Next fail(int code) const {
        report(0, code);
        return Next::Failed;
    }
};

bool HttpConnect::GetFile(const char* url, const char* localPath, int offset, const Progress& progress) {
    stop_ = false;
    Download job{localPath, offset, progress, {}};
    Next next = job.url.parse(url) ? Next::Restart : job.fail(-1);
    for (int i = 0; i < attempts && next == Next::Restart; ++i) {
        next = job.report(-1, 0) ? Next::Failed : start(job);
        while (next == Next::Rest)
            next = rest(job);
    }
    if (next == Next::Restart) job.fail(-1);
    disconnect();
    return next == Next::Done;
}

HttpConnect::Next HttpConnect::start(Download& job) {
    if (!request(job)) return job.fail(-1);
    if (status() == 302) return redirect(job);
    if (status() == 416 || status() == 205) {
        // "bytes */3000": all of 3000 bytes are here already.
        std::string_view range = header("Content-Range");
        range.remove_prefix(std::min(range.find_first_of("0123456789"), range.size()));
        if (status() == 416 && numberAt(range) == job.offset) return Next::Done;
        job.report(-3, 0);
        job.discarded = std::exchange(job.offset, 0);
        return Next::Restart;
    }
    int length = contentLength();
    if (length < 0) return job.fail(-1);
    if (job.discarded > 0 && length == job.discarded) {  // the local file was whole
        job.report(length, length);
        return status() / 100 == 2 ? Next::Done : Next::Failed;
    }
    return save(job);
}

HttpConnect::Next HttpConnect::redirect(Download& job) {
    job.report(-2, 0);
    std::string_view location = header("Location");
    if (location.empty()) return job.fail(-2);
    if (!startsWith(location, "http")) {
        job.url.path = location;
    } else if (!job.url.parse(location)) {
        return job.fail(-2);
    }
    return Next::Restart;
}

// The server sent less than it had promised. An answer without a byte ends the attempts.
HttpConnect::Next HttpConnect::rest(Download& job) {
    const int before = job.offset;
    if (!request(job) || status() == 205 || contentLength() < 0) return job.fail(-5);
    Next next = save(job);
    return next == Next::Rest && job.offset == before ? job.fail(-5) : next;
}

HttpConnect::Next HttpConnect::save(Download& job) {
    if (status() / 100 != 2) return Next::Failed;
    const bool partial = status() == 206;
    if (!partial) job.offset = 0;  // the server sends the whole file, whatever it was asked for
    if (contentLength() > INT_MAX - job.offset) return job.fail(-1);
    const int total = job.offset + contentLength();

    std::unique_ptr<FILE, int (*)(FILE*)> file(fopen(job.localPath, job.offset > 0 ? "ab" : "wb"), fclose);
    if (!file) return job.fail(-3);
    if (job.report(job.offset, total)) return Next::Failed;
    char block[1024];
    int got;
    while ((got = readContent(block, sizeof block)) > 0) {
        if (fwrite(block, 1, size_t(got), file.get()) != size_t(got)) return job.fail(-4);
        job.offset += got;
        if (job.report(job.offset, total)) return Next::Failed;
    }
    if (fclose(file.release()) != 0) return job.fail(-4);
    if (got < 0 || (!partial && job.offset < total)) return job.fail(-6);
    if (job.offset < total) return Next::Rest;
    job.report(partial ? total : -99, partial ? total : 0);
    return Next::Done;
}

void HttpConnect::disconnect() {
    if (socket_ >= 0) close(socket_);
    socket_ = -1;
}

// Asks for the file from the job's offset on; true when the answer has a status.
bool HttpConnect::request(const Download& job) {
    disconnect();
    char range[32] = "", text[sizeof answer_ + 1];
    if (job.offset > 0) snprintf(range, sizeof range, "Range: bytes=%d-\n", job.offset);
    int length =
        snprintf(text, sizeof text,
                 "GET %s%s HTTP/1.1\n"
                 "Accept: text/html,application/xhtml+xml,application/xml;q=0.9,*/*;q=0.8\n"
                 "Cache-Control: no-cache\n"
                 "Connection: keep-alive\n"
                 "Host: %s\n"
                 "Pragma: no-cache\n"
                 "%s"
                 "User-Agent: Mozilla/4.0 (compatible; MSIE 6.0; Windows NT 5.1; SV1; "
                 ".NET CLR 1.1.4322; .NET CLR 2.0.50727)\n\n",
                 job.url.path.starts_with('/') ? "" : "/", job.url.path.c_str(), job.url.host.c_str(), range);
    if (length >= int(sizeof text)) return false;
    socket_ = connectTcp(job.url.host.c_str(), job.url.port, stop_);
    return socket_ >= 0 && send({text, size_t(length)}) && receiveHeaders() && status() > 0;
}

bool HttpConnect::send(std::string_view text) {
    while (!text.empty()) {
        if (!waitForSocket(socket_, POLLOUT, receiveTimeout, stop_)) return false;
        ssize_t sent = ::send(socket_, text.data(), text.size(), MSG_NOSIGNAL);
        if (sent <= 0) return false;
        text.remove_prefix(size_t(sent));
    }
    return true;
}

bool HttpConnect::receiveHeaders() {
    int length = 0;
    while (length < int(sizeof answer_)) {
        int got = receive(answer_ + length, int(sizeof answer_) - length);
        if (got <= 0) return false;
        length += got;
        std::string_view all(answer_, size_t(length));
        size_t end = std::min(all.find("\r\n\r\n"), all.find("\n\n"));
        if (end == all.npos) continue;
        end += all[end] == '\r' ? 4 : 2;
        headers_ = all.substr(0, end);
        firstContent_ = all.substr(end);
        contentLeft_ = contentLength();
        return true;
    }
    return false;
}

// 0 when the server has closed the connection, -1 when it is broken or silent.
int HttpConnect::receive(char* to, int size) {
    if (!waitForSocket(socket_, POLLIN, receiveTimeout, stop_)) return -1;
    return int(recv(socket_, to, size_t(size), 0));
}

int HttpConnect::readContent(char* to, int size) {
    size = std::min(size, contentLeft_);
    if (size <= 0) return 0;
    int got = int(firstContent_.copy(to, size_t(size)));
    firstContent_.remove_prefix(size_t(got));
    if (got == 0) got = receive(to, size);
    if (got > 0) contentLeft_ -= got;
    return got;
}

// The value of a header line, without the blanks around it; empty when there is none.
std::string_view HttpConnect::header(std::string_view name) const {
    for (size_t at = headers_.find('\n'); at != headers_.npos; at = headers_.find('\n', at + 1)) {
        std::string_view line = headers_.substr(at + 1, headers_.find('\n', at + 1) - at - 1);
        if (startsWith(line, name) && line.substr(name.size()).starts_with(':')) {
            return trim(line.substr(name.size() + 1));
        }
    }
    return {};
}

int HttpConnect::status() const {
    if (!headers_.starts_with("HTTP/")) return -1;
    return numberAt(headers_.substr(std::min(headers_.find(' '), headers_.size() - 1) + 1));
}

int HttpConnect::contentLength() const {
    return numberAt(header("Content-Length"));
}
