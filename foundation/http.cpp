// The HTTP client: one connection a request, resumed and redirected downloads.
#include "foundation/http.h"

#include <strings.h>
#include <unistd.h>

#include <algorithm>
#include <charconv>
#include <climits>
#include <cstdio>
#include <cstring>

#include "foundation/socket.h"

namespace {

constexpr int receiveTimeout = 5000;  // milliseconds
constexpr int attempts = 4;
constexpr int longestRequest = 1024;
constexpr int mostInChunks = INT_MAX / 2;  // bytes; how many come isn't known before the last one

constexpr std::pair<unsigned, std::string_view> headerNames[] = {
    {HttpConnect::MimeVersion, "Mime-Version"},
    {HttpConnect::ContentType, "Content-Type"},
    {HttpConnect::ContentLength, "Content-Length"},
    {HttpConnect::Date, "Date"},
    {HttpConnect::Expires, "Expires"},
    {HttpConnect::LastModified, "Last-Modified"},
    {HttpConnect::Connection, "Connection"},
    {HttpConnect::Location, "Location"},
    {HttpConnect::Server, "Server"},
    {HttpConnect::AcceptRanges, "Accept-Ranges"},
    {HttpConnect::SetCookie, "Set-Cookie"},
    {HttpConnect::ContentRange, "Content-Range"},
};

bool startsWith(std::string_view text, std::string_view start) {
    return text.size() >= start.size() && strncasecmp(text.data(), start.data(), start.size()) == 0;
}

std::string_view trim(std::string_view text) {
    text.remove_prefix(std::min(text.find_first_not_of(" \t\r"), text.size()));
    return text.substr(0, text.find_last_not_of(" \t\r") + 1);
}

std::string_view takeWord(std::string_view& line) {
    std::string_view word = line.substr(0, line.find(' '));
    line.remove_prefix(std::min(word.size() + 1, line.size()));
    return word;
}

// The value of a header line, without the blanks around it; empty when there is none.
std::string_view findHeader(std::string_view headers, std::string_view name) {
    for (size_t at = headers.find('\n'); at != headers.npos; at = headers.find('\n', at + 1)) {
        std::string_view line = headers.substr(at + 1, headers.find('\n', at + 1) - at - 1);
        if (startsWith(line, name) && line.substr(name.size()).starts_with(':')) {
            return trim(line.substr(name.size() + 1));
        }
    }
    return {};
}

// The number at the start of a text; -1 when there is none that fits.
int numberAt(std::string_view text, int base = 10) {
    int number = -1;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number, base);
    return error == std::errc() && number >= 0 ? number : -1;
}

// For good or for now: both lead to the file.
bool isElsewhere(int status) {
    return status == 301 || status == 302 || status == 307 || status == 308;
}

// A blank or the end of a line would let whoever names an address write the rest of the request himself.
bool isOneWord(std::string_view text) {
    return std::ranges::none_of(text, [](unsigned char c) { return c <= ' ' || c == 0x7F; });
}

}  // namespace

HttpFile::HttpFile(HttpConnect& connection, bool reads) : connection_(&connection), reads_(reads) {
    connection.file_ = this;
}

int HttpFile::Read(void* to, int size) {
    return connection_ && reads_ && size >= 0 ? connection_->readContent(to, size) : -1;
}

int HttpFile::Write(const void* from, int size) {
    if (!connection_ || reads_ || size < 0) return INT_MIN;
    return sendAll(connection_->socket_, from, size, connection_->stop_);
}

bool HttpFile::Close() {
    if (!connection_) return true;
    connection_->disconnect();
    connection_->file_ = nullptr;
    connection_ = nullptr;
    return true;
}

struct HttpConnect::Download {
    const char* localPath;
    int offset;  // bytes that the local file has
    const Progress& progress;
    std::string path = {};  // on the server
    std::unique_ptr<HttpFile> answer = {};
    int discarded = 0;  // bytes that the local file had before the download started again

    bool report(int done, int total) const { return progress && progress(done, total); }
    Next fail(int code) const {
        report(0, code);
        return Next::Failed;
    }
};

HttpConnect::~HttpConnect() {
    if (file_) file_->Close();
    disconnect();
}

bool HttpConnect::GetFile(const char* url, const char* localPath, int offset, const Progress& progress) {
    if (file_) file_->Close();
    stop_ = false;
    Download job{localPath, offset, progress};
    Next next = splitUrl(url, job.path) ? Next::Restart : job.fail(-1);
    for (int i = 0; i < attempts && next == Next::Restart; ++i) {
        next = job.report(-1, 0) ? Next::Failed : start(job);
        while (next == Next::Rest)
            next = rest(job);
    }
    if (next == Next::Restart) job.fail(-1);
    return next == Next::Done;
}

HttpConnect::Next HttpConnect::start(Download& job) {
    if (!request(job)) return job.fail(-1);
    const int status = number(StatusCode), length = contentLength();
    if (isElsewhere(status)) return redirect(job);
    if (status == 416 || status == 205) {
        // "bytes */3000": all of 3000 bytes are here already.
        if (status == 416 && number(ContentRange) == job.offset) return Next::Done;
        job.report(-3, 0);
        job.discarded = std::exchange(job.offset, 0);
        return Next::Restart;
    }
    if (length < 0) return job.fail(-1);
    if (job.discarded > 0 && length == job.discarded) {  // the local file was whole
        job.report(length, length);
        return status / 100 == 2 ? Next::Done : Next::Failed;
    }
    return save(job);
}

HttpConnect::Next HttpConnect::redirect(Download& job) {
    job.report(-2, 0);
    std::string_view location = text(Location);
    if (location.empty()) return job.fail(-2);
    if (!startsWith(location, "http")) {
        job.path = location;
    } else if (!splitUrl(location, job.path)) {
        return job.fail(-2);
    }
    return Next::Restart;
}

// The server sent less than it had promised. An answer without a byte ends the attempts.
HttpConnect::Next HttpConnect::rest(Download& job) {
    const int before = job.offset;
    if (!request(job) || number(StatusCode) == 205 || contentLength() < 0) return job.fail(-5);
    Next next = save(job);
    return next == Next::Rest && job.offset == before ? job.fail(-5) : next;
}

HttpConnect::Next HttpConnect::save(Download& job) {
    const int status = number(StatusCode), length = contentLength();
    if (status / 100 != 2) return Next::Failed;
    const bool partial = status == 206;
    if (!partial) job.offset = 0;  // the server sends the whole file, whatever it was asked for
    if (length > INT_MAX - job.offset) return job.fail(-1);
    int total = job.offset + length;

    std::unique_ptr<FILE, int (*)(FILE*)> file(fopen(job.localPath, job.offset > 0 ? "ab" : "wb"), fclose);
    if (!file) return job.fail(-3);
    if (job.report(job.offset, total)) return Next::Failed;
    char block[1024];
    int got;
    while ((got = job.answer->Read(block, sizeof block)) > 0) {
        if (got > total - job.offset) return job.fail(-6);
        if (fwrite(block, 1, size_t(got), file.get()) != size_t(got)) return job.fail(-4);
        job.offset += got;
        if (job.report(job.offset, total)) return Next::Failed;
    }
    if (fclose(file.release()) != 0) return job.fail(-4);
    if (got == 0 && comesInChunks()) {
        total = job.offset;
        if (job.report(total, total)) return Next::Failed;
    }
    if (got < 0 || (!partial && job.offset < total)) return job.fail(-6);
    if (job.offset < total) return Next::Rest;
    job.report(partial ? total : -99, partial ? total : 0);
    return Next::Done;
}

// Asks for the file from the job's offset on; true when the answer has a status.
bool HttpConnect::request(Download& job) {
    job.answer.reset();
    job.answer = open(job.path.c_str(), job.offset, true, 0);
    return job.answer && number(StatusCode) > 0;
}

// protocol://user:password@host:port/folder/file. A file without a folder is asked for with two slashes.
bool HttpConnect::splitUrl(std::string_view url, std::string& path) {
    size_t protocol = url.find("://");
    if (protocol == url.npos) return false;
    url.remove_prefix(protocol + 3);
    size_t separator = url.find_first_of("/\\");
    if (separator == url.npos) return false;

    std::string_view server = url.substr(0, separator);
    server.remove_prefix(server.rfind('@') + 1);
    size_t colon = std::min(server.find(':'), server.size());
    host_ = server.substr(0, colon);
    port_ = colon < server.size() ? numberAt(server.substr(colon + 1)) : 80;

    path = url.substr(separator + 1);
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

std::unique_ptr<HttpFile> HttpConnect::OpenFile(const char* path, int start, int get, int span) {
    stop_ = false;
    return open(path, start, get != 0, span);
}

std::unique_ptr<HttpFile> HttpConnect::open(const char* path, int start, bool get, int span) {
    if (file_ || !isOneWord(host_) || !isOneWord(path)) return nullptr;
    XString range, command;
    if (start > 0 || span > 0) range.Format("Range: bytes=%d-", start);
    if (span > 0) range += std::to_string(int64_t(start) + span).c_str();
    if (!range.IsEmpty()) range += "\n";
    if (get) {
        command.Format(
            "GET %s%s HTTP/1.1\n"
            "Accept: text/html,application/xhtml+xml,application/xml;q=0.9,*/*;q=0.8\n"
            "Cache-Control: no-cache\n"
            "Connection: keep-alive\n"
            "Host: %s\n"
            "Pragma: no-cache\n"
            "%s"
            "User-Agent: Mozilla/4.0 (compatible; MSIE 6.0; Windows NT 5.1; SV1; "
            ".NET CLR 1.1.4322; .NET CLR 2.0.50727)\n\n",
            *path == '/' ? "" : "/", path, host_.c_str(), range.c_str());
    } else {
        command.Format(
            "PUT %s HTTP/1.0\n"
            "Host: %s\n"
            "Pragma: no-cache\n"
            "Accept: text/html,application/xhtml+xml,application/xml;q=0.9,*/*;q=0.8\n"
            "Connection: keep-alive\n\n",
            path, host_.c_str());
    }
    if (command.GetLength() > longestRequest) return nullptr;
    bool isAnswered = exchange(command);
    // Some servers only know these line ends, and strict ones refuse them. They also want the port: their
    // redirects lead to the host as the request names it.
    if (isAnswered && number(StatusCode) == 400) {
        const std::string host = "Host: " + host_;
        if (port_ != 80) command.Replace(host.c_str(), (host + ":" + std::to_string(port_)).c_str());
        command.Replace("\n", "\r\n");
        isAnswered = exchange(command);
    }
    if (isAnswered && (get || number(StatusCode) == 200)) return std::make_unique<HttpFile>(*this, get);
    disconnect();
    return nullptr;
}

bool HttpConnect::exchange(const XString& command) {
    return ConnectTo(host_.c_str(), port_) >= 0 && SendCommand(command) && receiveHeaders();
}

int HttpConnect::ConnectTo(const char* host, int port) {
    disconnect();
    headers_ = {};
    return socket_ = connectTcp(host, port, stop_);
}

bool HttpConnect::SendCommand(const char* text) {
    const int size = int(strlen(text));
    return socket_ >= 0 && sendAll(socket_, text, size, stop_) == size;
}

void HttpConnect::disconnect() {
    if (socket_ >= 0) close(socket_);
    socket_ = -1;
}

bool HttpConnect::receiveHeaders() {
    int length = 0;
    while (length < int(sizeof answer_)) {
        int got = receiveSome(socket_, answer_ + length, int(sizeof answer_) - length, receiveTimeout, stop_);
        if (got <= 0) return false;
        length += got;
        std::string_view all(answer_, size_t(length));
        size_t end = std::min(all.find("\r\n\r\n"), all.find("\n\n"));
        if (end == all.npos) continue;
        end += all[end] == '\r' ? 4 : 2;
        headers_ = all.substr(0, end);
        firstContent_ = all.substr(end);
        awaitsChunks_ = comesInChunks();
        contentLeft_ = awaitsChunks_ ? 0 : number(ContentLength);
        if (contentLeft_ < 0) contentLeft_ = INT_MAX;  // until the server closes
        return true;
    }
    return false;
}

int HttpConnect::receive(void* to, int size) {
    if (firstContent_.empty()) return receiveSome(socket_, to, size, receiveTimeout, stop_);
    const int got = int(firstContent_.copy(static_cast<char*>(to), size_t(size)));
    firstContent_.remove_prefix(size_t(got));
    return got;
}

// Up to the line feed; false when it is cut off or too long.
bool HttpConnect::receiveLine(std::string& line) {
    line.clear();
    for (char c; line.size() < sizeof answer_ && receive(&c, 1) == 1; line += c) {
        if (c == '\n') return true;
    }
    return false;
}

// A line with its size in hexadecimal stands before each chunk. The last one is empty, and an empty line or
// more headers follow.
bool HttpConnect::beginChunk() {
    std::string line;
    contentLeft_ = receiveLine(line) ? numberAt(line, 16) : -1;
    const bool isLast =
        contentLeft_ == 0 && receiveLine(line) && (line == "\r" || line.find(':') != line.npos);
    awaitsChunks_ = !isLast;
    return isLast || contentLeft_ > 0;
}

// Behind it the line ends. Something else there tells that the size was wrong.
bool HttpConnect::endChunk() {
    std::string line;
    return receiveLine(line) && line == "\r";
}

int HttpConnect::readContent(void* to, int size) {
    if (awaitsChunks_ && contentLeft_ <= 0 && !beginChunk()) return -1;
    size = std::min(size, contentLeft_);
    if (size <= 0) return 0;
    const int got = receive(to, size);
    if (got > 0) contentLeft_ -= got;
    const bool isCut = awaitsChunks_ && (got == 0 || (contentLeft_ == 0 && !endChunk()));
    return isCut ? -1 : got;
}

bool HttpConnect::QueryInfo(unsigned info, unsigned& value) const {
    const int found = number(info);
    value = unsigned(std::max(found, 0));
    return found >= 0;
}

bool HttpConnect::QueryInfo(unsigned info, XString& value) const {
    std::string_view found = text(info);
    value = XString(found.data(), int(found.size()));
    return !found.empty();
}

// Empty when the answer doesn't say.
std::string_view HttpConnect::text(unsigned info) const {
    if (info >= ProtocolVersion && info <= StatusText) {
        std::string_view line = headers_.substr(0, headers_.find_first_of("\r\n"));
        if (!line.starts_with("HTTP/")) return {};
        line.remove_prefix(5);
        std::string_view version = takeWord(line), status = takeWord(line);
        return info == ProtocolVersion ? version : info == StatusCode ? status : line;
    }
    for (auto [known, name] : headerNames) {
        if (known == info) return findHeader(headers_, name);
    }
    return {};
}

bool HttpConnect::comesInChunks() const {
    return startsWith(findHeader(headers_, "Transfer-Encoding"), "chunked");
}

// -1 when the answer doesn't say.
int HttpConnect::contentLength() const {
    return comesInChunks() ? mostInChunks : number(ContentLength);
}

// -1 when the answer doesn't say, or says nothing that can be used.
int HttpConnect::number(unsigned info) const {
    std::string_view value = text(info);
    if (info == ContentRange && startsWith(value, "bytes")) {
        return numberAt(value.substr(std::min(value.find_first_of("0123456789"), value.size())));
    }
    return info == StatusCode || info == ContentLength ? numberAt(value) : -1;
}
