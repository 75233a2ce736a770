// Keeps the textures that the cache would drop while no screen uses them.
#include "Classes/UI/Controller/layout/pictures_ahead.h"

#include <array>
#include <set>

#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/map/shape_function.h"
#include "Classes/map/tpxml_animate.h"
#include "engine/texture_cache.h"

namespace Tarnhold {

namespace {

// The texture cache holds it until all of its pictures have come.
class Pictures : public engine::Object {
public:
    void read(const XString& file) {
        if (names_.insert(file).second) engine::textures().loadLater(file, nullptr, {this, &Pictures::keep});
    }

    // With the common controls that the element names.
    void readAllOf(const XmlNode& element) {
        for (int i = 0; i < element.attribCount(); ++i) {
            const XString& value = element.attribValue(i);
            if (ShapeFunction::hasExtension(value, "png")) read(value);
            if (ShapeFunction::hasExtension(value, "tpxml")) readSheet(value);
        }
        if (const XString* name = element.FindAttrib("common_type")) {
            const XmlNode* definition = uiXml().getCommonData(*name);
            if (definition && definitions_.insert(definition).second) readAllOf(*definition);
        }
        for (const REF<XmlNode>& child : element.children())
            readAllOf(*child);
    }

private:
    void readSheet(const XString& animation) {
        if (!names_.insert(animation).second) return;
        if (const XString sheet = TpxmlFile::read(animation).texture; !sheet.IsEmpty()) read(sheet);
    }

    void keep(engine::Texture* texture) { textures_.push_back(texture); }

    std::vector<engine::Held<engine::Texture>> textures_;
    std::set<XString> names_;
    std::set<const XmlNode*> definitions_;
};

engine::Held<Pictures>& kept(Soon kind) {
    static auto& all = *new std::array<engine::Held<Pictures>, size_t(Soon::kinds)>;
    return all[size_t(kind)];
}

}  // namespace

// The former ones go last: what is needed again stays.
void readPictureAhead(Soon kind, const XString& picture) {
    const engine::Held<Pictures> pictures = engine::makeHeld<Pictures>();
    pictures->read(picture);
    kept(kind) = pictures;
}

void readLayoutsAhead(Soon kind, std::initializer_list<const char*> layouts) {
    const engine::Held<Pictures> pictures = engine::makeHeld<Pictures>();
    for (const char* name : layouts) {
        const XmlNode* layout = uiXml().getCommonData(name);
        if (!layout) layout = uiXml().getXMLData(name);
        if (layout) pictures->readAllOf(*layout);
    }
    kept(kind) = pictures;
}

void forgetPicturesAhead() {
    for (size_t kind = 0; kind < size_t(Soon::kinds); ++kind)
        kept(Soon(kind)) = nullptr;
}

}  // namespace Tarnhold
