// Zip archives that stand for folders of files. Any thread.
#pragma once

#include <map>
#include <memory>
#include <mutex>
#include <shared_mutex>
#include <vector>

#include "foundation/content.h"
#include "foundation/xstring.h"

namespace engine {

class Packs {
public:
    Packs();
    ~Packs();

    // These two take effect when the packs are opened next.
    void add(int number, const XString& archive);
    void unlist();  // all of them
    void open();
    void close();
    void forget();

    // Names are cleaned paths; letter case doesn't count. The highest number that has the name wins.
    bool has(const char* name) const;
    REF<ByteArray> read(const char* name);

private:
    class Pack;
    using Open = std::vector<std::shared_ptr<Pack>>;  // highest number first

    void replace(Open packs);

    // Held while archives are read, opened or closed. Looking a name up never waits for that.
    std::mutex reading_;
    mutable std::shared_mutex listing_;
    std::map<int, XString> archives_;
    Open packs_;
};

}  // namespace engine
