// What a player sees on the screen at this moment, and what his finger reaches.
#pragma once

#include <string>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/renderer.h"
#include "host/target.h"

class Screen {
public:
    // Looks at the running scene.
    Screen();

    // A place where the thing is, in frame pixels from the top left, or what is wrong with it.
    struct Finding {
        engine::Point pixel;
        std::string trouble;

        explicit operator bool() const { return trouble.empty(); }
    };
    // It has a place where a good part of its colour comes through all that lies above. A text can be read:
    // that holds for each of its letters. Blanks don't count, and a text may be a part of a longer one.
    Finding see(const Target& target) const { return find(target, kSee); }
    // A finger put there meets it, and nothing that lies above.
    Finding reach(const Target& target) const { return find(target, kReach); }
    static bool isCover(const std::string& trouble);  // something else lies over the thing
    // One letter of a text is enough to know that it is still there.
    Finding glimpse(const Target& target) const { return find(target, kGlimpse); }

    // Where all lies that is drawn as a part of the thing or above it, and how strongly. From one frame to
    // the next it stays the same once they have come to rest; nothing is drawn of what is not there.
    using Pose = std::vector<std::pair<engine::Point, uint8_t>>;
    Pose getPose(const Target& target) const;

    // The texts, tags and classes of the game that can be seen, one a line, indented like the tree.
    std::string describe() const;

private:
    using Part = engine::DrawRecord::Part;
    using Quad = engine::RecordingBackend::Quad;

    struct Span {
        size_t begin, end;  // of quads
    };

    enum Look { kGlimpse, kSee, kReach };

    bool isOf(const Part& part, const Target& target) const;
    Finding find(const Target& target, Look look) const;
    Finding findText(const std::u32string& letters, bool whole, const Target& target, Look look) const;
    Finding findLetters(const Part& part, size_t first, size_t count, Look look) const;
    Finding findControl(const Part& part, Look look) const;
    Finding findContent(const Part& group, Look look) const;
    float getShare(Span family, engine::Point pixel) const;
    // Empty when this share (0..1) of the part's colour is enough to see it at a place.
    std::string getSightTrouble(const Part& part, Span family, engine::Point pixel, float share) const;
    std::string getLetterTrouble(const Part& part, Span family, const Quad& letter) const;
    std::string getFingerTrouble(const Part& part, engine::Point pixel) const;
    bool standsOut(const Part& part, const Quad& letter, engine::Point pixel) const;
    const Part* findPart(const engine::Node* node) const;
    size_t getEndOfQuads(const Part& part) const;
    Span findFamily(const Part& part) const;
    void describe(const engine::Node* node, int depth, std::string& lines) const;

    engine::DrawRecord record_;
    std::unordered_map<const engine::Node*, const Part*> parts_;
};
