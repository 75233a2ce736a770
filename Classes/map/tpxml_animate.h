// Plays a .tpxml file on a sprite: frames cut from one texture, each anchored at the feet.
#pragma once

#include "Classes/map/film_words.h"
#include "engine/action.h"
#include "engine/sprite.h"
#include "foundation/refobject.h"

namespace tovic_singlebyte {
class XmlNode;
}
using tovic_singlebyte::XmlNode;

namespace Tarnhold {

class ActionShape;

// A .tpxml file as it was read.
struct TpxmlFile {
    static TpxmlFile read(const XString& path);
    int duration() const;  // of a pass, in milliseconds

    REF<XmlNode> document;  // null when the file can't be read
    XString texture;
};

class TpxmlAnimate : public engine::TimedAction {
public:
    struct FrameInfo {
        engine::Rect area;        // in the texture
        engine::Point anchor;     // fractions of the frame
        engine::Point head, hit;  // from the frame's bottom left corner
        int duration = 0;
    };

    // Both load the texture at once, and are null when something is missing.
    static TpxmlAnimate* CreateWithFile(const XString& path);
    // Scales the sprite and plays on it: `repeat` passes, or with 0 enough of them to fill `ms`, or with both
    // 0 for ever. The sprite stays when it ends.
    static TpxmlAnimate* CreateWithFile(const XString& path, engine::Sprite* sprite, unsigned ms,
                                        unsigned repeat);

    // A positive override takes the place of the file's duration. 0 without a texture or without frames.
    virtual int InitFromXml(XmlNode& root, engine::Texture* texture, int durationOverride);
    // Runs an action that begins with this animation, and shows the first frame at once.
    void playOn(engine::Sprite& sprite, engine::Action* whole);
    void startWithTarget(engine::Node* target) override;
    void stop() override;
    void update(float t) override;
    bool isDone() const override { return !stopped_ && TimedAction::isDone(); }
    void stopAtFrame(int index);  // for good
    void beginAtFrame(int index);

    const std::vector<FrameInfo>& get_Frames() const { return film_.frames; }
    int get_Duration() const { return film_.duration; }  // milliseconds
    float get_Scale() const { return film_.scale; }      // that gives the sprite its size on the map
    int get_StepLength() const { return stepLength_; }

protected:
    engine::Action* makeCopy() override { return copyTo(engine::make<TpxmlAnimate>()); }
    engine::Action* copyTo(TpxmlAnimate* copy) const;
    const FrameInfo& frameAfter(int ms) const;
    const FrameInfo& frameOfCycle(float t) const;
    void show(engine::Sprite& sprite, const FrameInfo& frame) const;

    struct Film {
        engine::Held<engine::Texture> texture;
        std::vector<FrameInfo> frames;
        FilmWords words;
        int duration = 0;
        float scale = 1;
        bool timedByFrames = false, heightLight = false;
    } film_;
    bool stopped_ = false;

private:
    int stepLength_ = 0;
    engine::Sprite* sprite_ = nullptr;  // the target, if it is one
};

// Plays on a figure, and tells it where its feet, chest and head are.
class ActionShapeAnimate : public TpxmlAnimate {
public:
    static ActionShapeAnimate* create(ActionShape* shape);  // which stops it before it dies

    int InitFromXml(XmlNode& root, engine::Texture* texture, int durationOverride) override;
    void update(float t) override;
    float GetFirstFrameWidth() const;

protected:
    engine::Action* makeCopy() override { return copyTo(create(shape_)); }

private:
    ActionShape* shape_ = nullptr;
};

}  // namespace Tarnhold
