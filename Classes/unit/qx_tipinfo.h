// The hero's mail and notices.
#pragma once

namespace Tarnhold {

class QXTipinfo {
public:
    static void _RegisterAllExecutor();  // what acting on a notice does; once, at launch
};

}  // namespace Tarnhold
