// Standard headers and those of the two lower floors that most files read; the build compiles them once.
// Whoever changes one of these compiles everything, so no header of the game stands here.
#pragma once

#include <algorithm>
#include <array>
#include <atomic>
#include <charconv>
#include <chrono>
#include <cmath>
#include <concepts>
#include <condition_variable>
#include <cstdint>
#include <cstring>
#include <functional>
#include <future>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <ranges>
#include <semaphore>
#include <set>
#include <span>
#include <string>
#include <string_view>
#include <thread>
#include <tuple>
#include <type_traits>
#include <typeinfo>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/actions.h"
#include "engine/application.h"
#include "engine/composites.h"
#include "engine/label.h"
#include "engine/menu.h"
#include "engine/node.h"
#include "engine/view.h"
#include "foundation/delegate.h"
#include "foundation/shared_ptr.h"
#include "foundation/text.h"
#include "foundation/translate.h"
#include "foundation/xml.h"
