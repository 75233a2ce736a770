// Downloads over HTTP, on the worker thread that asks for them.
#pragma once

#include <atomic>
#include <string_view>

#include "foundation/delegate.h"

class HttpConnect {
public:
    // Gets the number of bytes that the local file has and the number that it will have, or one of these:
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

    HttpConnect() = default;
    HttpConnect(const HttpConnect&) = delete;
    HttpConnect& operator=(const HttpConnect&) = delete;
    virtual ~HttpConnect() { disconnect(); }

    // Writes what the URL names to a file, in a folder that exists. With an offset it goes on behind the
    // bytes that the file has already.
    bool GetFile(const char* url, const char* localPath, int offset, const Progress& progress = {});

    // Makes a running GetFile fail. Any thread.
    void Close() { stop_ = true; }

private:
    struct Download;
    enum class Next { Done, Failed, Restart, Rest };

    Next start(Download& job);
    Next rest(Download& job);
    Next redirect(Download& job);
    Next save(Download& job);

    void disconnect();
    bool request(const Download& job);
    bool send(std::string_view text);
    bool receiveHeaders();
    int receive(char* to, int size);

    std::string_view header(std::string_view name) const;
    int status() const;
    int contentLength() const;
    int readContent(char* to, int size);

    std::atomic<bool> stop_ = false;
    int socket_ = -1;
    char answer_[1024];              // the headers, and what came of the content with them
    std::string_view headers_;       // in answer_
    std::string_view firstContent_;  // in answer_, not yet read
    int contentLeft_ = 0;
};
