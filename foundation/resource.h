// Streams of bytes, and named blocks of bytes that are in memory only while somebody uses them.
#pragma once

#include <memory>

#include "foundation/refobject.h"
#include "foundation/xstring.h"

enum class SeekPosition { Begin, Current, End };

class TvFile_Base {
public:
    virtual ~TvFile_Base() = default;
    virtual bool Open(const char* nameOrBuffer, unsigned flagsOrLength) = 0;
    virtual bool Flush() = 0;
    virtual void Close() = 0;
    virtual void Abort() = 0;
    virtual uint64_t Read(void* to, uint64_t length) = 0;           // how many bytes were read
    virtual uint64_t Write(const void* from, uint64_t length) = 0;  // how many bytes were written
    virtual std::unique_ptr<TvFile_Base> Duplicate() const = 0;
    virtual uint64_t GetPosition() const = 0;
    virtual uint64_t Seek(int64_t offset, SeekPosition from) = 0;  // the position before
    virtual bool SetLength(uint64_t length) = 0;
    virtual uint64_t GetLength() const = 0;
};

// A stream in memory: its own buffer, which grows, or somebody else's, which doesn't.
class TvMemFile : public TvFile_Base {
public:
    TvMemFile() = default;
    TvMemFile(const TvMemFile&) = delete;
    TvMemFile& operator=(const TvMemFile&) = delete;
    ~TvMemFile() override { Close(); }

    bool Open(const char* buffer, unsigned length) override;  // null: a buffer of its own
    bool Flush() override { return true; }
    void Close() override;
    void Abort() override {}
    uint64_t Read(void* to, uint64_t length) override;
    uint64_t Write(const void* from, uint64_t length) override;
    std::unique_ptr<TvFile_Base> Duplicate() const override;
    uint64_t GetPosition() const override { return position_; }
    uint64_t Seek(int64_t offset, SeekPosition from) override;  // a place outside becomes the end
    bool SetLength(uint64_t length) override;
    uint64_t GetLength() const override { return length_; }

    uint64_t GetCapacity() const { return capacity_; }
    const char* data() const { return buffer_; }

private:
    char* buffer_ = nullptr;
    uint64_t length_ = 0;
    uint64_t capacity_ = 0;
    uint64_t position_ = 0;
    bool ownsBuffer_ = false;
};

// Every Ptr that gave bytes is followed by one Free.
class TvRes2Memory : public ZoRErazevo {
public:
    virtual char* Ptr() = 0;  // null when the bytes can't be had
    virtual bool Free() = 0;
    virtual unsigned Length() const = 0;
    virtual const XString& Name() const = 0;
    virtual char* AsynPtr() { return Ptr(); }
    virtual bool Reload() = 0;  // takes up a changed file; only while nobody uses the bytes
};

// A file, or a part of an open one.
class TvFile2Memory : public AuxIUnknown<TvFile2Memory, TvRes2Memory> {
public:
    explicit TvFile2Memory(const XString& baseFolder = XString()) : folder_(baseFolder) {}
    TvFile2Memory(const TvFile2Memory&) = delete;
    TvFile2Memory& operator=(const TvFile2Memory&) = delete;
    ~TvFile2Memory() override { Close(); }

    bool Create(const char* path, int flags);  // as written, or else in small letters
    bool Create(int descriptor, unsigned start, unsigned end);
    void Close();

    char* Ptr() override;
    bool Free() override;
    unsigned Length() const override { return end_; }
    const XString& Name() const override { return name_; }
    bool Reload() override;

private:
    bool open();
    void closeDescriptor();

    XString folder_;
    XString name_;
    std::unique_ptr<char[]> bytes_;
    int descriptor_ = -1;
    unsigned start_ = 0;
    unsigned end_ = 0;
    int users_ = 0;
};

class TvMemoryResPtr : public AuxIUnknown<TvMemoryResPtr, TvRes2Memory> {
public:
    bool Create(const char* name, const void* data, unsigned length);  // null data: bytes to be filled
    bool Create(const char* path);

    char* Ptr() override { return bytes_.get(); }
    bool Free() override { return true; }
    unsigned Length() const override { return length_; }
    const XString& Name() const override { return name_; }
    bool Reload() override { return false; }

private:
    std::unique_ptr<char[]> bytes_;
    unsigned length_ = 0;
    XString name_;
};

// A window into another resource.
class TvSubRes2Memory : public AuxIUnknown<TvSubRes2Memory, TvRes2Memory> {
public:
    bool Attach(TvRes2Memory* parent, unsigned start, unsigned length);
    void Detach();

    char* Ptr() override;
    bool Free() override { return parent_ && parent_->Free(); }
    unsigned Length() const override { return length_; }
    const XString& Name() const override { return name_; }
    bool Reload() override { return false; }

private:
    REF<TvRes2Memory> parent_;
    unsigned start_ = 0;
    unsigned length_ = 0;
    XString name_;
};

// Makes resources by their names below one folder.
class TvResFactory : public ZoRErazevo {
public:
    explicit TvResFactory(const XString& baseFolder) : folder_(baseFolder) {}
    virtual XString NormalizeName(const char* name) const;
    virtual REF<TvRes2Memory> CreateRes(const char* name, int flags) = 0;
    virtual int Preload(const char* name, int flags) = 0;

protected:
    XString folder_;
};

class TvFile2ResFactory : public AuxIUnknown<TvFile2ResFactory, TvResFactory> {
public:
    explicit TvFile2ResFactory(const XString& baseFolder) : AuxIUnknown(baseFolder) {}
    REF<TvRes2Memory> CreateRes(const char* name, int flags) override;
    int Preload(const char*, int) override { return -1; }
};

int64_t filelength(int descriptor);  // -1 when it can't be told
