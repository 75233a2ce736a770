// Files on an FTP server, in passive mode, on the thread that asks for them.
#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "foundation/internet_file.h"
#include "foundation/xstring.h"

class FtpConnection;

// A running transfer, closed at the latest with its connection. Close tells whether the server has the whole
// file, or has sent it.
class FtpFile final : public InternetFile {
public:
    FtpFile(FtpConnection& connection, int socket, bool reads);
    FtpFile(const FtpFile&) = delete;
    FtpFile& operator=(const FtpFile&) = delete;
    ~FtpFile() override { Close(); }

    int Read(void* to, int size) override;
    int Write(const void* from, int size) override;
    bool Abort() override;
    bool Close() override;

private:
    void release();

    FtpConnection* connection_;  // null when closed
    int socket_;
    bool reads_;
};

class FtpConnection {
public:
    enum MSGTYPE { StatusMsg, CommandMsg, ResultMsg, ContinuationMsg };
    enum Type : unsigned { AsIs, Text, Binary };
    enum Access : unsigned { ReadAccess = 0x80000000, WriteAccess = 0x40000000 };

    // Connects and logs in, without a user name as "anonymous". The connection is false when that failed.
    FtpConnection(const char* host, int port, const char* user, const char* password);
    FtpConnection(const FtpConnection&) = delete;
    FtpConnection& operator=(const FtpConnection&) = delete;
    virtual ~FtpConnection();

    explicit operator bool() const { return socket_ >= 0; }

    // Tells on the error stream what goes on. The text brings its own line end.
    virtual void AddMsg(MSGTYPE type, const char* text);

    bool GetFile(const char* remote, const char* local, int unused = 0, unsigned type = Binary);
    bool PutFile(const char* local, const char* remote, unsigned type = Binary);

    bool Noop();
    int64_t GetFileSize(const char* name);  // -1 when the server doesn't tell
    bool Remove(const char* name);
    bool Rename(const char* from, const char* to);
    bool CreateDirectory(const char* name);
    bool RemoveDirectory(const char* name);
    bool SetCurrentDirectoryX(const char* folder);

    // The second forms fail when the text doesn't fit into *size bytes.
    bool GetCurrentDirectory(XString& folder);
    bool GetCurrentDirectory(char* folder, const unsigned* size);
    bool GetCurrentDirectoryAsURL(XString& url);
    bool GetCurrentDirectoryAsURL(char* url, const unsigned* size);

    // Reads (get) or writes a file, one at a time. Null when the server refuses, or can't begin at the
    // offset.
    std::unique_ptr<FtpFile> OpenFile(const char* name, long offset = 0, int get = 1, unsigned type = Binary);
    // A command line of any kind. With ReadAccess or WriteAccess it begins a transfer.
    std::unique_ptr<FtpFile> Command(const char* text, unsigned access = 0, unsigned unused = 0);

    // The steps of a command. ConnectTo returns the socket, or -1.
    int ConnectTo(const char* host, int port);
    bool SendCommand(const char* text);
    bool ReceiveResult(char* text, int size);

    static const char* GetCodeString(int code);

private:
    friend class FtpFile;

    bool logIn();
    int command(const char* word, const char* argument = "");
    int request(const char* line);
    int reply();
    std::unique_ptr<FtpFile> open(const char* transfer, long offset, bool reads);

    XString host_, user_, password_;
    int port_;
    int socket_ = -1;
    bool resumes_ = false;     // the server can begin in the middle of a file
    FtpFile* file_ = nullptr;  // the open one
    std::string received_;     // not yet read as replies
    XString reply_;            // the last one, whole
};
