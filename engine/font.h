// Fonts: the room that letters take, and their pictures, which share one texture.
#pragma once

#include <limits>
#include <memory>
#include <unordered_map>
#include <unordered_set>

#include "engine/text_layout.h"
#include "engine/texture.h"
#include "engine/values.h"

namespace engine {

struct LetterPicture {
    Rect box;   // points, from the pen on the base line
    Rect area;  // 0..1 of the texture, from the top left
};

// What a label draws a text with.
class Letters : public LetterMetrics {
public:
    // White, for a label's colour to tint; with an outline the edge is dark. Null where nothing is seen.
    virtual const LetterPicture* getPicture(char32_t letter, bool outline) = 0;
    virtual Texture* getTexture() = 0;
};

// Holds the picture of every letter that was drawn lately, so that a screen full of text goes out in few draw
// calls and a changed text costs no new texture. When it is full, it starts anew, larger if it may: then its
// edition changes, and what is set from now on gets new pictures. Labels keep the texture of their edition.
class LetterSheet {
public:
    int getEdition();
    // All before it are void: the context was lost, or the design space is shown in another size, and letters
    // are sharp on every screen.
    int getFirstValidEdition();
    float getScale() const { return scale_; }  // pixels a point
    Texture* getTexture() const { return texture_; }

    // A frame draws no more new letters than this, and the rest comes with the next ones: a dialog full of
    // text would else stop all that moves. The director opens and closes it.
    void openFrame(int letters) { room_ = letters, isComplete_ = true; }
    void closeFrame() { room_ = kNoLimit; }
    bool takeRoom();
    bool isComplete() const { return isComplete_; }  // no letter has had to wait in this frame

    // The part of the texture that the picture got; empty for one that is larger than any sheet.
    Rect add(const Image& picture);
    void end();

private:
    bool findPlace(int width, int height);
    void startAnew();
    void forget();
    void loseAll();

    static constexpr int kNoLimit = std::numeric_limits<int>::max();

    Held<Texture> texture_;
    int edition_ = 1, firstValid_ = 1, side_ = 0;
    int room_ = kNoLimit;
    bool isComplete_ = true;
    int x_ = 0, y_ = 0, rowHeight_ = 0;  // the next free place
    float scale_ = 1;
};

LetterSheet& letterSheet();

class FontFile;

class Fonts {
public:
    // The font in a size of whole points; the default one when its file is missing. Null when no font loads.
    std::shared_ptr<Letters> get(const XString& file, float size);
    // A font made of pictures, all moved by an offset within their file. Null when a file is missing.
    std::shared_ptr<Letters> getPictures(const XString& file, Point offset);
    // Drops the fonts that no label uses.
    void purge();
    void end();

private:
    std::shared_ptr<FontFile> find(const XString& name);

    std::unordered_map<XString, std::shared_ptr<FontFile>> files_;
    std::unordered_set<XString> missing_;
    std::unordered_map<XString, std::shared_ptr<Letters>> pictures_;
};

Fonts& fonts();

// False for a letter that the default font would draw as an empty box, and for one of which nothing is seen.
bool isDrawable(char32_t letter);

}  // namespace engine
