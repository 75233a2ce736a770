// The FTP client: commands and replies on one connection, each file on another.
#include "foundation/ftp.h"

#include <strings.h>
#include <unistd.h>

#include <algorithm>
#include <climits>
#include <cstdio>
#include <cstdlib>
#include <cstring>

#include "foundation/socket.h"

namespace {

constexpr int dataTimeout = 5000;    // milliseconds
constexpr int replyTimeout = 30000;  // the server may still be storing a large file
constexpr size_t longestReply = 65536;

const std::atomic<bool> never = false;

using LocalFile = std::unique_ptr<FILE, int (*)(FILE*)>;

// Empty for an argument that would bring a second command with it.
XString commandLine(const char* word, const char* argument) {
    XString line;
    if (!strpbrk(argument, "\r\n")) line.Format("%s %s\r\n", word, argument);
    return line;
}

bool isTransferred(int code) {
    return code == 226 || code == 250;
}

bool copyText(const XString& text, char* to, const unsigned* size) {
    if (*size < unsigned(text.GetLength()) + 1) return false;
    memcpy(to, text, size_t(text.GetLength()) + 1);
    return true;
}

}  // namespace

FtpFile::FtpFile(FtpConnection& connection, int socket, bool reads)
    : connection_(&connection), socket_(socket), reads_(reads) {
    connection.file_ = this;
}

int FtpFile::Read(void* to, int size) {
    return connection_ && reads_ && size >= 0 ? receiveSome(socket_, to, size, dataTimeout, never) : -1;
}

int FtpFile::Write(const void* from, int size) {
    return connection_ && !reads_ && size >= 0 ? sendAll(socket_, from, size, never) : INT_MIN;
}

void FtpFile::release() {
    close(socket_);
    connection_->file_ = nullptr;
    connection_ = nullptr;
}

bool FtpFile::Close() {
    if (!connection_) return true;
    FtpConnection& connection = *connection_;
    release();
    return isTransferred(connection.reply());
}

bool FtpFile::Abort() {
    if (!connection_) return true;
    int code = connection_->SendCommand("ABOR \r\n") ? connection_->reply() : -1;
    if (code == 426) code = connection_->reply();
    if (!isTransferred(code)) return false;
    release();
    return true;
}

FtpConnection::FtpConnection(const char* host, int port, const char* user, const char* password)
    : host_(host), user_(user), password_(password), port_(port) {
    socket_ = ConnectTo(host_, port_);
    if (socket_ < 0 || logIn()) return;
    close(socket_);
    socket_ = -1;
}

FtpConnection::~FtpConnection() {
    if (file_) file_->Close();
    if (socket_ < 0) return;
    SendCommand("QUIT \r\n");
    close(socket_);
}

void FtpConnection::AddMsg(MSGTYPE type, const char* text) {
    constexpr const char* starts[] = {"Status : ", "Command : ", "Result : ", ""};
    fprintf(stderr, "%s%s", starts[type], text);
}

int FtpConnection::ConnectTo(const char* host, int port) {
    XString text;
    std::string address = host;
    if (address.find_first_not_of("0123456789.") != address.npos) {
        AddMsg(StatusMsg, "Resolving host name \n");
        AddMsg(ContinuationMsg, host);
        address = resolveHost(host, never);
        if (address.empty()) {
            AddMsg(StatusMsg, "Can not resolving host name ");
            AddMsg(ContinuationMsg, host);
            AddMsg(ContinuationMsg, "\n");
            return -1;
        }
        text.Format("Host name %s resolved: ip = %s\n", host, address.c_str());
        AddMsg(StatusMsg, text);
    }
    text.Format("Connecting to FTP server... %s:%d (ip = %s)\n", host, port, address.c_str());
    AddMsg(StatusMsg, text);
    return connectTcp(address.c_str(), port, never);
}

bool FtpConnection::logIn() {
    AddMsg(StatusMsg, "Socket connected. Waiting for welcome message...\n");
    if (reply() != 220) return false;
    AddMsg(StatusMsg, "Connected. Authenticating...\n");
    const int user = command("USER", user_.IsEmpty() ? "anonymous" : user_.c_str());
    if (user < 0 || (user == 331 && command("PASS", password_) != 230)) return false;
    AddMsg(StatusMsg, "Login successful.\n");
    if (command("PWD") != 257) return false;
    AddMsg(StatusMsg, "Home directory: \n");
    const int restart = command("REST", "0");
    resumes_ = restart == 350;
    return restart >= 0;
}

// Passwords are not told.
bool FtpConnection::SendCommand(const char* text) {
    AddMsg(CommandMsg, strncasecmp(text, "PASS ", 5) == 0 ? "PASS\r\n" : text);
    const int size = int(strlen(text));
    return socket_ >= 0 && sendAll(socket_, text, size, never) == size;
}

bool FtpConnection::ReceiveResult(char* text, int size) {
    if (reply() < 0) return false;
    snprintf(text, size_t(size), "%s", reply_.c_str());
    return true;
}

// Returns the code of the next reply. When a hyphen follows the code, more lines come, up to the one with the
// code and no hyphen.
int FtpConnection::reply() {
    size_t end = 0;
    for (bool more = true; more;) {
        const size_t line = end;
        while ((end = received_.find('\n', line)) == received_.npos) {
            char block[1024];
            const int got = socket_ < 0 ? -1 : receiveSome(socket_, block, sizeof block, replyTimeout, never);
            if (got <= 0 || received_.size() > longestReply) return -1;
            received_.append(block, size_t(got));
        }
        ++end;
        more = received_.compare(line, 3, received_, 0, 3) != 0 ||
               (end - line > 3 && received_[line + 3] == '-');
    }
    reply_ = XString(received_.data(), int(end));
    received_.erase(0, end);
    AddMsg(ResultMsg, reply_);
    return std::max(atoi(reply_), 0);
}

int FtpConnection::command(const char* word, const char* argument) {
    return request(commandLine(word, argument));
}

// Returns the code of the answer. The server may first tell about a transfer that has ended before.
int FtpConnection::request(const char* line) {
    if (!*line || !SendCommand(line)) return -1;
    int code = reply();
    while (code == 225 || code == 226)
        code = reply();
    return code;
}

bool FtpConnection::GetFile(const char* remote, const char* local, int, unsigned type) {
    auto from = OpenFile(remote, 0, 1, type);
    LocalFile to(from ? fopen(local, "wb") : nullptr, fclose);
    if (!to) return false;
    char block[1024];
    int got;
    while ((got = from->Read(block, sizeof block)) > 0) {
        if (fwrite(block, 1, size_t(got), to.get()) != size_t(got)) return false;
    }
    return fclose(to.release()) == 0 && got == 0 && from->Close();
}

bool FtpConnection::PutFile(const char* local, const char* remote, unsigned type) {
    LocalFile from(fopen(local, "rb"), fclose);
    auto to = from ? OpenFile(remote, 0, 0, type) : nullptr;
    if (!to) return false;
    char block[1024];
    while (const int got = int(fread(block, 1, sizeof block, from.get()))) {
        if (to->Write(block, got) != got) return false;
    }
    return !ferror(from.get()) && to->Close();
}

bool FtpConnection::Noop() {
    return request("NOOP\r\n") >= 0;
}

int64_t FtpConnection::GetFileSize(const char* name) {
    const char* size = command("SIZE", name) == 213 ? strchr(reply_, ' ') : nullptr;
    return size ? strtoll(size, nullptr, 10) : -1;
}

bool FtpConnection::Remove(const char* name) {
    return command("DELE", name) == 250;
}

bool FtpConnection::Rename(const char* from, const char* to) {
    return command("RNFR", from) == 350 && command("RNTO", to) == 250;
}

bool FtpConnection::CreateDirectory(const char* name) {
    return command("MKD", name) == 257;
}

bool FtpConnection::RemoveDirectory(const char* name) {
    return command("RMD", name) == 250;
}

bool FtpConnection::SetCurrentDirectoryX(const char* folder) {
    if (command("CWD", folder) != 250) return false;
    XString text;
    text.Format("PWD skipped. Current folder: '%s'\r\n", folder);
    AddMsg(StatusMsg, text);
    return true;
}

bool FtpConnection::GetCurrentDirectory(XString& folder) {
    if (command("PWD") != 257) return false;
    const int first = reply_.Find('"') + 1, last = reply_.Find('"', first);
    if (last < 0) return false;
    folder = reply_.Mid(first, last - first);
    return true;
}

bool FtpConnection::GetCurrentDirectory(char* folder, const unsigned* size) {
    XString text;
    return GetCurrentDirectory(text) && copyText(text, folder, size);
}

bool FtpConnection::GetCurrentDirectoryAsURL(XString& url) {
    XString folder;
    if (!GetCurrentDirectory(folder)) return false;
    if (user_.IsEmpty()) {
        url.Format("ftp://%s:%d%s", host_.c_str(), port_, folder.c_str());
    } else {
        url.Format("ftp://%s:%s@%s:%d%s", user_.c_str(), password_.c_str(), host_.c_str(), port_,
                   folder.c_str());
    }
    return true;
}

bool FtpConnection::GetCurrentDirectoryAsURL(char* url, const unsigned* size) {
    XString text;
    return GetCurrentDirectoryAsURL(text) && copyText(text, url, size);
}

std::unique_ptr<FtpFile> FtpConnection::OpenFile(const char* name, long offset, int get, unsigned type) {
    const XString transfer = commandLine(get ? "RETR" : "STOR", name);
    if (file_ || transfer.IsEmpty()) return nullptr;
    if (type == Binary || type == Text) command("TYPE", type == Binary ? "I" : "A");
    return open(transfer, offset, get != 0);
}

std::unique_ptr<FtpFile> FtpConnection::Command(const char* text, unsigned access, unsigned) {
    if (access == ReadAccess || access == WriteAccess) return open(text, 0, access == ReadAccess);
    SendCommand(text);
    return nullptr;
}

// The data connection comes first: when it fails, the server has not been asked for anything yet.
std::unique_ptr<FtpFile> FtpConnection::open(const char* transfer, long offset, bool reads) {
    if (file_ || command("PASV") != 227) return nullptr;
    unsigned n[6] = {};
    const char* numbers = strchr(reply_, '(');
    if (!numbers || sscanf(numbers, "(%u,%u,%u,%u,%u,%u", n, n + 1, n + 2, n + 3, n + 4, n + 5) < 1)
        return nullptr;
    if (std::any_of(n, n + 6, [](unsigned number) { return number > 255; })) return nullptr;
    if (offset > 0 && (!resumes_ || command("REST", std::to_string(offset).c_str()) != 350)) return nullptr;

    XString address, text;
    address.Format("%u.%u.%u.%u", n[0], n[1], n[2], n[3]);
    const int port = int(n[4] * 256 + n[5]);
    text.Format("Connecting FTP data socket... %s:%d...\n", address.c_str(), port);
    AddMsg(StatusMsg, text);
    const int socket = connectTcp(address, port, never);
    if (socket < 0) return nullptr;
    const int code = request(transfer);
    if (code == 150 || code == 125) return std::make_unique<FtpFile>(*this, socket, reads);
    close(socket);
    return nullptr;
}
