// Reads font files and draws their letters onto the shared texture.
#include "engine/font.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_ADVANCES_H
#include FT_GLYPH_H
#include <fcntl.h>
#include <unistd.h>

#include <cmath>

#include "engine/files.h"
#include "engine/view.h"
#include "foundation/log.h"

namespace engine {

namespace {

constexpr const char* kDefaultFont = "default.ttf";
// Stands in for the default font where there is no content: in tools and tests.
constexpr const char* kSystemFont = "/usr/share/fonts/truetype/lxgw-wenkai/LXGWWenKai-Regular.ttf";

constexpr float kLargestSize = 256;                         // points
constexpr int kSmallestSheet = 1024, kLargestSheet = 2048;  // pixels a side
constexpr Rgb kInk{29, 31, 43};                             // the edge of outlined letters

// A font with all Chinese letters is large, and few of them are ever drawn: the others stay on disk.
FT_StreamRec openOnDisk(const XString& path) {
    FT_StreamRec stream{};
    const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0) return stream;
    stream.size = size_t(lseek(file, 0, SEEK_END));
    stream.descriptor.value = file;
    stream.read = [](FT_Stream from, unsigned long place, unsigned char* to, unsigned long count) {
        if (count == 0) return place > from->size ? 1ul : 0ul;  // whether there is such a place
        return static_cast<unsigned long>(
            std::max<ssize_t>(0, pread(int(from->descriptor.value), to, count, off_t(place))));
    };
    stream.close = [](FT_Stream from) { close(int(from->descriptor.value)); };
    return stream;
}

float edgeWidth(int size) {
    return 1 + float(size) / 20;
}

FT_Library library() {
    static FT_Library instance = [] {
        FT_Library made = nullptr;
        FT_Init_FreeType(&made);
        return made;
    }();
    return instance;
}

// A letter in dots of grey, row by row from its top left corner.
struct Dots {
    int left = 0, top = 0, width = 0, height = 0;  // from the pen; the top lies above the base line
    std::vector<uint8_t> all = std::vector<uint8_t>(size_t(width) * size_t(height));

    // x from the pen, y above the base line; 0 outside.
    int at(int x, int y) const {
        int column = x - left, row = top - y;
        if (column < 0 || column >= width || row < 0 || row >= height) return 0;
        return all[size_t(row * width + column)];
    }
};

// Takes the outline over; none gives no dots.
Dots fill(FT_Glyph outline) {
    Dots dots;
    if (outline && FT_Glyph_To_Bitmap(&outline, FT_RENDER_MODE_NORMAL, nullptr, true) == 0) {
        const auto* glyph = reinterpret_cast<FT_BitmapGlyph>(outline);
        const FT_Bitmap& from = glyph->bitmap;
        dots = {glyph->left, glyph->top, int(from.width), int(from.rows)};
        for (int y = 0; y < dots.height; ++y) {
            std::copy_n(from.buffer + y * from.pitch, dots.width, &dots.all[size_t(y * dots.width)]);
        }
    }
    FT_Done_Glyph(outline);
    return dots;
}

// Every dot reaches as far as the width, less what it lacks. Growing the outline itself would take far longer
// than the rest of the letter, and screens come with many new ones.
Dots grown(const Dots& letter, float width) {
    if (letter.width == 0) return {};
    const int reach = int(std::ceil(width));
    Dots edge{letter.left - reach, letter.top + reach, letter.width + 2 * reach, letter.height + 2 * reach};
    const auto spread = [&](int right, int down, int more) {
        for (int y = 0; y < letter.height; ++y) {
            const uint8_t* from = &letter.all[size_t(y * letter.width)];
            uint8_t* to = &edge.all[size_t((y + down) * edge.width + right)];
            for (int x = 0; x < letter.width; ++x) {
                to[x] = std::max(to[x], uint8_t(from[x] ? std::clamp(from[x] + more, 0, 255) : 0));
            }
        }
    };
    for (int y = -reach; y <= reach; ++y) {
        for (int x = -reach; x <= reach; ++x) {
            const float rest = width - std::hypot(float(x), float(y));
            if (rest > -1) spread(reach + x, reach + y, int(rest * 255));
        }
    }
    return edge;
}

// White, with ink where only the edge is.
Rgba inked(int body, int edge) {
    int all = std::max(body, edge);
    auto mix = [&](int ink) { return uint8_t(all ? ink + (255 - ink) * body / all : ink); };
    return {mix(kInk.r), mix(kInk.g), mix(kInk.b), uint8_t(all)};
}

}  // namespace

// ---- a font in one size

class Font : public Letters {
public:
    Font(FontFile& file, int size);

    int getAdvance(char32_t letter) override { return find(letter).advance; }
    const LetterPicture* getPicture(char32_t letter, bool outline) override;
    Texture* getTexture() override { return letterSheet().getTexture(); }
    bool has(char32_t letter) const;

private:
    struct Drawn {
        LetterPicture picture;
        int edition = 0;  // of the sheet that holds it
    };
    struct Letter {
        int advance = 0;
        Drawn plain, outlined;
    };

    Letter& find(char32_t letter);
    void draw(char32_t letter, Letter& known, bool outline);
    static Drawn addToSheet(const Dots& dots, auto colourAt);

    FontFile& file_;
    int size_;
    std::unordered_map<char32_t, Letter> letters_;
};

class FontFile {
public:
    static std::shared_ptr<FontFile> load(const XString& name);
    ~FontFile() { FT_Done_Face(face); }

    Font* atSize(int size) {
        std::unique_ptr<Font>& font = sizes_[size];
        if (!font) font = std::make_unique<Font>(*this, size);
        return font.get();
    }

    FT_Face face = nullptr;

private:
    bool open(const XString& name);

    // Where the face reads its letters for as long as it lives: on disk, or in memory what lies in a pack.
    FT_StreamRec stream_{};
    REF<ByteArray> data_;
    std::unordered_map<int, std::unique_ptr<Font>> sizes_;
};

std::shared_ptr<FontFile> FontFile::load(const XString& name) {
    auto file = std::make_shared<FontFile>();
    return file->open(name) && FT_IS_SCALABLE(file->face) ? file : nullptr;
}

bool FontFile::open(const XString& name) {
    if (const XString path = files().findOnDisk(name); !path.IsEmpty()) {
        stream_ = openOnDisk(path);
        FT_Open_Args from{};
        from.flags = FT_OPEN_STREAM;
        from.stream = &stream_;
        return stream_.read && FT_Open_Face(library(), &from, 0, &face) == 0;
    }
    data_ = files().getFileData(name);
    if (!data_) return false;
    auto bytes = reinterpret_cast<const FT_Byte*>(data_->data());
    return FT_New_Memory_Face(library(), bytes, FT_Long(data_->length()), 0, &face) == 0;
}

// All measures are whole points and don't depend on the screen.
Font::Font(FontFile& file, int size) : file_(file), size_(size) {
    float scale = float(size) / float(file.face->units_per_EM);
    lineHeight_ = std::max(1, int(std::ceil(float(file.face->height) * scale)));
    ascent_ = int(std::lround(float(file.face->ascender) * scale));
}

bool Font::has(char32_t letter) const {
    return FT_Get_Char_Index(file_.face, letter) != 0;
}

Font::Letter& Font::find(char32_t letter) {
    auto [place, isNew] = letters_.try_emplace(letter);
    if (isNew && letter != '\r') {
        FT_Fixed units = 0;
        FT_UInt index = FT_Get_Char_Index(file_.face, letter < ' ' ? ' ' : letter);
        FT_Get_Advance(file_.face, index, FT_LOAD_NO_SCALE, &units);
        place->second.advance = int(std::lround(double(units) * size_ / file_.face->units_per_EM));
    }
    return place->second;
}

const LetterPicture* Font::getPicture(char32_t letter, bool outline) {
    if (letter <= ' ') return nullptr;
    Letter& known = find(letter);
    auto& drawn = outline ? known.outlined : known.plain;
    if (drawn.edition != letterSheet().getEdition()) {
        if (!letterSheet().takeRoom()) return nullptr;
        draw(letter, known, outline);
    }
    return drawn.picture.area.isEmpty() ? nullptr : &drawn.picture;
}

// An outlined text also shows the letters without their edges.
void Font::draw(char32_t letter, Letter& known, bool outline) {
    const float scale = letterSheet().getScale();
    FT_Set_Char_Size(file_.face, 0, FT_F26Dot6(float(size_) * scale * 64), 72, 72);
    FT_Glyph glyph = nullptr;
    if (FT_Load_Char(file_.face, letter, FT_LOAD_NO_BITMAP | FT_LOAD_TARGET_LIGHT) == 0)
        FT_Get_Glyph(file_.face->glyph, &glyph);
    const Dots body = fill(glyph);
    if (outline) {
        const Dots edge = grown(body, edgeWidth(size_) * scale);
        known.outlined = addToSheet(edge, [&](int x, int y) { return inked(body.at(x, y), edge.at(x, y)); });
    }
    if (known.plain.edition != letterSheet().getEdition())
        known.plain = addToSheet(body, [&](int x, int y) { return Rgba(Rgb(), uint8_t(body.at(x, y))); });
}

Font::Drawn Font::addToSheet(const Dots& dots, auto colourAt) {
    if (dots.width == 0) return {{}, letterSheet().getEdition()};

    // A transparent frame of one pixel goes round it, so that neighbours on the sheet never shine in.
    int left = dots.left - 1, top = dots.top + 1;
    Image picture(dots.width + 2, dots.height + 2);
    auto pixel = reinterpret_cast<Rgba*>(picture.getPixels());
    for (int y = top; y > top - picture.getHeight(); --y) {
        for (int x = left; x < left + picture.getWidth(); ++x) {
            *pixel++ = colourAt(x, y);
        }
    }
    const float point = 1 / letterSheet().getScale();
    const Rect box(float(left), float(top - picture.getHeight()), float(picture.getWidth()),
                   float(picture.getHeight()));
    const Rect area = letterSheet().add(picture);  // which may start it anew
    return {{{box.origin() * point, box.size() * point}, area}, letterSheet().getEdition()};
}

// ---- all fonts

Fonts& fonts() {
    static Fonts& instance = *new Fonts;
    return instance;
}

std::shared_ptr<Letters> Fonts::get(const XString& file, float size) {
    std::shared_ptr<FontFile> found = find(file);
    if (!found) found = find(kDefaultFont);
    if (!found) return nullptr;
    return {found, found->atSize(int(std::max(1.0f, std::min(size, kLargestSize))))};
}

std::shared_ptr<FontFile> Fonts::find(const XString& name) {
    if (auto known = files_.find(name); known != files_.end()) return known->second;
    if (missing_.contains(name)) return nullptr;
    std::shared_ptr<FontFile> file = FontFile::load(name);
    if (!file) logLine("%s: no such font", name.c_str());
    if (!file && name == kDefaultFont) file = FontFile::load(kSystemFont);
    if (file) {
        files_.emplace(name, file);
    } else {
        missing_.insert(name);
    }
    return file;
}

void Fonts::purge() {
    auto isUnused = [](const auto& entry) { return entry.second.use_count() == 1; };
    std::erase_if(files_, isUnused);
    std::erase_if(pictures_, isUnused);
}

void Fonts::end() {
    files_.clear();
    pictures_.clear();
    missing_.clear();
    letterSheet().end();
}

bool isDrawable(char32_t letter) {
    constexpr float kAnySize = 20;
    const std::shared_ptr<Letters> font = fonts().get(kDefaultFont, kAnySize);
    return font && static_cast<Font&>(*font).has(letter) && font->getPicture(letter, false);
}

// ---- the shared texture

LetterSheet& letterSheet() {
    static LetterSheet& instance = *new LetterSheet;
    return instance;
}

int LetterSheet::getEdition() {
    if (float scale = view().getLetterScale(); scale != scale_) {
        end();
        scale_ = scale;
        room_ = kNoLimit;  // a text that was there doesn't go and come back
    }
    return edition_;
}

int LetterSheet::getFirstValidEdition() {
    getEdition();
    return firstValid_;
}

bool LetterSheet::takeRoom() {
    isComplete_ &= room_ > 0;
    return room_ > 0 && room_-- > 0;
}

Rect LetterSheet::add(const Image& picture) {
    int width = picture.getWidth(), height = picture.getHeight();
    if (std::max(width, height) > kLargestSheet) return {};
    while (!findPlace(width, height)) {
        startAnew();
    }
    texture_->write(x_, y_, picture);
    Point corner{float(x_), float(y_)};
    Size size{float(width), float(height)};
    x_ += width;
    return {corner * (1 / float(side_)), size * (1 / float(side_))};
}

// Row by row.
bool LetterSheet::findPlace(int width, int height) {
    if (x_ + width > side_) {
        x_ = 0;
        y_ += rowHeight_;
        rowHeight_ = 0;
    }
    rowHeight_ = std::max(rowHeight_, height);
    return width <= side_ && y_ + rowHeight_ <= side_;
}

void LetterSheet::startAnew() {
    side_ = std::clamp(side_ * 2, kSmallestSheet, kLargestSheet);
    texture_ = Texture::create(Image(side_, side_), [this] { loseAll(); });
    forget();
}

void LetterSheet::forget() {
    x_ = y_ = rowHeight_ = 0;
    ++edition_;
}

void LetterSheet::loseAll() {
    forget();
    firstValid_ = edition_;
}

void LetterSheet::end() {
    texture_ = nullptr;
    side_ = 0;
    loseAll();
}

}  // namespace engine
