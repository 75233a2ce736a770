// Files over HTTP, on the worker thread that asks for them.
#pragma once

#include <atomic>
#include <memory>
#include <string>
#include <string_view>

#include "foundation/delegate.h"
#include "foundation/internet_file.h"

class HttpConnect;

// The answer to one request, closed at the latest with its connection.
class HttpFile final : public InternetFile {
public:
    HttpFile(HttpConnect& connection, bool reads);
    HttpFile(const HttpFile&) = delete;
    HttpFile& operator=(const HttpFile&) = delete;
    ~HttpFile() override { Close(); }

    int Read(void* to, int size) override;
    int Write(const void* from, int size) override;
    bool Abort() override { return Close(); }
    bool Close() override;

private:
    HttpConnect* connection_;  // null when closed
    bool reads_;
};

class HttpConnect {
public:
    // Gets the number of bytes that the local file has and the number that it will have (a far too high one
    // until all chunks are there), or one of these:
    //   -1, 0  connecting
    //   -2, 0  redirected
    //   -3, 0  starting again from the beginning
    //  -99, 0  the file is whole, sent in one piece
    //   0, -1  failed: no usable answer
    //   0, -2  failed: redirected to nowhere
    //   0, -3  failed: the local file can't be opened
    //   0, -4  failed: the local file can't be written
    //   0, -5  failed: the rest of the file can't be had
    //   0, -6  failed: the connection broke
    // Answering true cancels the download.
    using Progress = Tovic::Delegate<bool(int, int)>;

    // What an answer tells about itself.
    enum Info : unsigned {
        MimeVersion = 0,
        ContentType = 1,
        ContentLength = 5,
        Date = 9,
        Expires = 10,
        LastModified = 11,
        ProtocolVersion = 18,
        StatusCode = 19,
        StatusText = 20,
        Connection = 23,
        Location = 33,
        Server = 37,
        AcceptRanges = 42,
        SetCookie = 43,
        ContentRange = 53,
    };

    HttpConnect() = default;
    HttpConnect(const char* host, int port) : host_(host), port_(port) {}
    HttpConnect(const HttpConnect&) = delete;
    HttpConnect& operator=(const HttpConnect&) = delete;
    virtual ~HttpConnect();

    // Writes what the URL names to a file, in a folder that exists. With an offset it goes on behind the
    // bytes that the file has already.
    bool GetFile(const char* url, const char* localPath, int offset, const Progress& progress = {});

    // Makes a running transfer fail. Any thread.
    void Close() { stop_ = true; }

    // One request to the host: GET, from the byte `start` on and with a span up to `start + span`, or PUT.
    // Null while another file is open, and without a usable answer.
    std::unique_ptr<HttpFile> OpenFile(const char* path, int start = 0, int get = 1, int span = 0);

    // Numbers are known for StatusCode, ContentLength and ContentRange (its first one). False when it is
    // missing.
    bool QueryInfo(unsigned info, unsigned& value) const;
    bool QueryInfo(unsigned info, XString& value) const;

    // The steps of a request. ConnectTo returns the socket, or -1.
    int ConnectTo(const char* host, int port);
    bool SendCommand(const char* text);

private:
    friend class HttpFile;
    struct Download;
    enum class Next { Done, Failed, Restart, Rest };

    Next start(Download& job);
    Next rest(Download& job);
    Next redirect(Download& job);
    Next save(Download& job);
    bool request(Download& job);

    bool splitUrl(std::string_view url, std::string& path);
    std::unique_ptr<HttpFile> open(const char* path, int start, bool get, int span);
    bool exchange(const XString& command);  // false without a usable answer
    void disconnect();
    bool receiveHeaders();
    int receive(void* to, int size);
    bool receiveLine(std::string& line);
    bool beginChunk();
    bool endChunk();
    int readContent(void* to, int size);
    bool comesInChunks() const;
    int contentLength() const;

    std::string_view text(unsigned info) const;
    int number(unsigned info) const;

    std::atomic<bool> stop_ = false;
    std::string host_;
    int port_ = 80;
    int socket_ = -1;
    HttpFile* file_ = nullptr;       // the open one
    char answer_[16 * 1024];         // the headers, and what came of the content with them
    std::string_view headers_;       // in answer_
    std::string_view firstContent_;  // in answer_, not yet read
    int contentLeft_ = 0;            // of the chunk, when it comes in chunks
    bool awaitsChunks_ = false;      // until the last one
};
