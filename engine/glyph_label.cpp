// Reads fonts made of pictures and shows texts in them.
#include "engine/glyph_label.h"

#include <sstream>

#include "engine/files.h"
#include "engine/texture_cache.h"
#include "foundation/log.h"

namespace engine {

namespace {

// Parses text fonts into glyph rectangles and shares each finished font between labels.
// Fonts::getPictures looks a font up by file and offset and reads it at the first request;
// GlyphLabel asks for it in init to learn whether it can be had, and again in findLetters with the
// offset it stored. While entries are read the rectangles are in pixels; read() divides them by
// the size of the picture behind the last entry, so entries may come in any order.
class PictureFont : public Letters {
public:
    bool read(const XString& path, Point offset);

    int getAdvance(char32_t letter) override {
        auto found = glyphs_.find(letter);
        return found == glyphs_.end() ? 0 : found->second.advance;
    }
    const LetterPicture* getPicture(char32_t letter, bool) override {
        auto found = glyphs_.find(letter);
        return found == glyphs_.end() ? nullptr : &found->second.picture;
    }
    Texture* getTexture() override { return texture_; }

private:
    struct Glyph {
        LetterPicture picture;
        int advance;
    };

    void readEntry(const std::string& text, const XString& folder, Point offset);

    Held<Texture> texture_;
    std::unordered_map<char32_t, Glyph> glyphs_;
};

bool PictureFont::read(const XString& path, Point offset) {
    REF<ByteArray> data = files().getFileData(path);
    if (!data) return false;
    std::istringstream file(std::string(data->data(), data->length()));
    for (std::string entry; std::getline(file, entry);) {
        // The folder keeps its slash: "fonts/hit.txt" looks for its picture under "fonts/".
        readEntry(entry, path.Left(path.ReverseFind('/') + 1), offset);
    }
    if (!texture_ || lineHeight_ <= 0) return false;
    for (auto& [letter, glyph] : glyphs_) {
        Rect& area = glyph.picture.area;
        float width = float(texture_->getWidth()), height = float(texture_->getHeight());
        // From pixels to parts of the texture: x 64 and width 32 in a picture 256 wide become 0.25
        // and 0.125.
        area = {area.x / width, area.y / height, area.width / width, area.height / height};
    }
    return true;
}

// What is no whole entry, a remark for instance, is passed over.
void PictureFont::readEntry(const std::string& text, const XString& folder, Point offset) {
    std::istringstream entry(text);
    std::string kind;
    entry >> kind;
    if (kind == "picture") {
        std::string name;
        std::getline(entry >> std::ws, name);
        // A name may hold spaces inside; those at its end go, with the carriage return that
        // getline leaves.
        name.erase(name.find_last_not_of(" \r") + 1);
        texture_ = textures().load(folder + name.c_str());
    } else if (kind == "height") {
        entry >> lineHeight_;
        ascent_ = lineHeight_;
    } else if (kind == "glyph") {
        uint32_t letter = 0;
        Rect area;
        int advance = 0;
        // A glyph with a number missing is dropped whole, not stored half filled.
        if (!(entry >> letter >> area.x >> area.y >> area.width >> area.height >> advance)) return;
        area.x += offset.x;
        area.y += offset.y;
        // The first rectangle keeps the size in pixels, the second is scaled later by read(). A
        // repeated code point replaces the earlier one.
        glyphs_[letter] = {{Rect({}, area.size()), area}, advance};
    }
}

}  // namespace

std::shared_ptr<Letters> Fonts::getPictures(const XString& file, Point offset) {
    XString key;
    key.Format("%s %g %g", file.c_str(), offset.x, offset.y);
    if (auto known = pictures_.find(key); known != pictures_.end()) return known->second;
    auto font = std::make_shared<PictureFont>();
    if (!font->read(file, offset)) {
        logLine("%s: no such font", file.c_str());
        // A failure isn't remembered, so the next request tries the file again.
        return nullptr;
    }
    return pictures_[key] = font;
}

GlyphLabel* GlyphLabel::create(const XString& text, const XString& font, float width, Horizontal alignment,
                               Point pictureOffset) {
    return make<GlyphLabel>(text, font, width, alignment, pictureOffset);
}

bool GlyphLabel::init(const XString& text, const XString& font, float width, Horizontal alignment,
                      Point pictureOffset) {
    // Set before the base class's init, so that findLetters has the right offset whenever it is
    // called.
    pictureOffset_ = pictureOffset;
    if (!fonts().getPictures(font, pictureOffset)) return false;
    return TextLabel::init(text, {.font = font, .box = {width, 0}, .horizontal = alignment});
}

std::shared_ptr<Letters> GlyphLabel::findLetters() const {
    return fonts().getPictures(getStyle().font, pictureOffset_);
}

}  // namespace engine
