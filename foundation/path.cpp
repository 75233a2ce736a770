// Path helpers. They look at single bytes: no byte of a longer UTF-8 character is a separator or a dot.
#include "foundation/path.h"

#include <strings.h>
#include <sys/stat.h>

#include <algorithm>
#include <filesystem>

namespace {

constexpr const char* separators = "/\\";

bool isSeparator(char c) {
    return c == '/' || c == '\\';
}
char lowerCase(char c) {
    return c >= 'A' && c <= 'Z' ? char(c + ('a' - 'A')) : c;
}
std::string_view view(const char* text) {
    return text ? text : "";
}
XString toString(std::string_view text) {
    return XString(text.data(), int(text.size()));
}

size_t segmentEnd(std::string_view path, size_t start) {
    return std::min(path.find_first_of(separators, start), path.size());
}

size_t skipSeparators(std::string_view path, size_t at) {
    return std::min(path.find_first_not_of(separators, at), path.size());
}

struct Parts {
    std::string_view folder, name;
};

// Separators at the end don't count. In //host/name the host is no folder of its own.
Parts splitPath(std::string_view path) {
    bool network = path.size() > 1 && isSeparator(path[0]) && isSeparator(path[1]);
    size_t host = network ? segmentEnd(path, 2) : 0;
    size_t end = path.size();
    while (end > host && isSeparator(path[end - 1]))
        --end;
    size_t start = end;
    while (start > host && !isSeparator(path[start - 1]))
        --start;
    std::string_view folder = start > host ? path.substr(0, std::max(start - 1, size_t(1))) : "";
    return {folder, path.substr(start, end - start)};
}

// Takes the last name off a cleaned path that ends in a slash; false when there is none that ".." could undo.
bool dropLastName(std::string_view written, size_t& length) {
    if (length == 0) return false;
    size_t start = written.substr(0, length - 1).rfind('/') + 1;
    std::string_view name = written.substr(start, length - 1 - start);
    if (name.empty() || name == "." || name == "..") return false;
    length = start;
    return true;
}

std::string linkTarget(const char* link) {
    std::error_code failed;
    return std::filesystem::read_symlink(link ? link : "/proc/self/exe", failed).string();
}

}  // namespace

XString _tovicFileGetRootA(const char* path) {
    return toString(splitPath(view(path)).folder);
}

XString _tovicFileGetNameA(const char* path) {
    return toString(splitPath(view(path)).name);
}

XString _tovicFileGetExtA(const char* path) {
    std::string_view name = splitPath(view(path)).name;
    size_t dot = name.rfind('.');
    return dot == name.npos ? XString() : toString(name.substr(dot + 1));
}

XString _tovicFileGetTitleA(const char* path) {
    std::string_view name = splitPath(view(path)).name;
    return toString(name.substr(0, name.rfind('.')));
}

XString _tovicFileRemoveExtA(const char* path) {
    std::string_view all = view(path);
    size_t dot = all.find_last_of("./\\");
    return toString(dot != all.npos && all[dot] == '.' ? all.substr(0, dot) : all);
}

XString _tovicFileGetFullPathA(const char* base, const char* path) {
    std::string_view result = view(base), rest = view(path);
    if (rest.size() > 1 && rest[1] == ':') return toString(rest);
    if (!rest.empty() && isSeparator(rest[0])) {
        bool drive = result.size() > 1 && result[1] == ':' && !(rest.size() > 1 && isSeparator(rest[1]));
        return drive ? toString(result.substr(0, 2)) + toString(rest) : toString(rest);
    }
    while (!rest.empty()) {
        std::string_view step = rest.substr(0, segmentEnd(rest, 0));
        if (step != "." && step != "..") break;
        if (step == "..") {
            Parts parts = splitPath(result);
            if (parts.folder.empty() || parts.name == "..") break;
            result = parts.folder;
        }
        rest.remove_prefix(skipSeparators(rest, step.size()));
    }
    XString joined = toString(result);
    if (rest.empty()) return joined;
    if (!result.empty() && !isSeparator(result.back())) joined += '/';
    return joined + toString(rest);
}

XString _tovicFileGetRelativePathA(const char* base, const char* path) {
    std::string_view from = view(base), to = view(path);
    auto same = [](char a, char b) { return isSeparator(a) ? isSeparator(b) : lowerCase(a) == lowerCase(b); };
    size_t common =
        size_t(std::mismatch(from.begin(), from.end(), to.begin(), to.end(), same).first - from.begin());
    bool fromEnds = common == from.size(), toEnds = common == to.size();
    bool toSeparates = !toEnds && isSeparator(to[common]);
    if (common == 0 || (toSeparates && !fromEnds)) return toString(to);

    // Both names end here, or the common part ends behind the last separator.
    bool wholeName = fromEnds ? toEnds || toSeparates : toEnds && isSeparator(from[common]);
    if (!wholeName) common = from.substr(0, common).find_last_of(separators) + 1;
    to.remove_prefix(std::min(common + (wholeName ? 1 : 0), to.size()));

    XString result;
    for (size_t at = skipSeparators(from, common); at < from.size();) {
        result += "../";
        at = skipSeparators(from, segmentEnd(from, at));
    }
    return result + toString(to);
}

XString _tovicFileFixupPathA(const char* path, int length) {
    return _tovicFileFixupPathExA(path, true, length);
}

XString _tovicFileFixupPathExA(const char* path, bool lower, int length) {
    std::string_view in = length < 0 ? view(path) : std::string_view(path, size_t(length));
    XString result;
    char* out = result.GetBuffer(int(in.size()));
    size_t written = 0;
    if (in.size() > 1 && isSeparator(in[0]) && isSeparator(in[1])) out[written++] = '/';
    for (size_t at = 0; at < in.size();) {
        size_t end = segmentEnd(in, at);
        std::string_view name = in.substr(at, end - at);
        bool first = at == 0, last = end == in.size();
        at = skipSeparators(in, end);
        if (!first && name == "." && !last) continue;
        if (!first && name == ".." && dropLastName({out, written}, written)) continue;
        for (char c : name)
            out[written++] = lower ? lowerCase(c) : c;
        if (!last) out[written++] = '/';
    }
    result.ReleaseBuffer(int(written));
    return result;
}

bool staysBelowFolder(const char* name) {
    const std::string_view path = view(name);
    if (path.empty() || isSeparator(path[0]) || path.find(':') != path.npos) return false;
    for (size_t at = 0; at < path.size(); at = segmentEnd(path, at) + 1) {
        if (path.substr(at, segmentEnd(path, at) - at) == "..") return false;
    }
    return true;
}

// Another thread may make the same folders meanwhile, so only what is there at the end counts.
bool _tovicFileMakeSurePathExists(const char* folder) {
    XString path = _tovicFileFixupPathExA(folder, false);
    for (int i = path.Find('/', 1); i >= 0; i = path.Find('/', i + 1))
        mkdir(path.Left(i), 0755);
    mkdir(path, 0755);
    struct stat found;
    return stat(path, &found) == 0 && S_ISDIR(found.st_mode);
}

bool _tovicFileComparePathA(const char* a, const char* b) {
    return strcasecmp(view(a).data(), view(b).data()) == 0;
}

XString _tovicFileGetCurrentPathA() {
    std::error_code failed;
    return _tovicFileFixupPathExA(std::filesystem::current_path(failed).c_str(), false);
}

XString _tovicFileGetModulePathA(const char* link) {
    return _tovicFileGetRootA(linkTarget(link).c_str());
}

XString _tovicFileGetModuleNameA(const char* link) {
    return _tovicFileGetNameA(linkTarget(link).c_str());
}

void _tovicCutFilePath(const char* prefix, XString& path) {
    std::string_view start = view(prefix), all = path.view();
    path.Delete(0,
                int(std::mismatch(start.begin(), start.end(), all.begin(), all.end()).first - start.begin()));
}
