// A file on a server while it is being read or written.
#pragma once

class InternetFile {
public:
    virtual ~InternetFile() = default;
    // How many bytes came; 0 at the end, -1 when the transfer is broken.
    virtual int Read(void* to, int size) = 0;
    // The size, or what was sent with the top bit set.
    virtual int Write(const void* from, int size) = 0;
    virtual bool Abort() = 0;
    virtual bool Close() = 0;
};
