// The attributes of monsters, and the files to load before they appear.
#include "Classes/att/battle_npc_attribute.h"

#include "foundation/content.h"
#include "foundation/path.h"

namespace Tarnhold {

void BattleNpcAttribute::fields(XmlFields& x) {
    BattleAttribute::fields(x);
    x.decimal("Classify", classify)("Scale", scale)("BShow", show)("RefPopulace", populaces);
    if (x.reads && x.node.FindAttrib("ShapeColor")) x("ShapeColor", hue);
}

void BattleNpcAttribute::CollectRefFiles(std::vector<XString>& files) const {
    XmlParse list;
    if (!LoadXmlFromFile(list, action, true, true)) return;
    for (const auto& element : list.children()) {
        ActionAttribute entry;
        entry.SerializeXml(*element, 1);
        XmlParse animation;
        if (!entry.file.view().ends_with("tpxml") || !LoadXmlFromFile(animation, entry.file, true, true))
            continue;
        files.push_back(entry.file);
        const XString picture = animation.FindAttribValue("File");
        if (!picture.IsEmpty()) files.push_back(_tovicFileFixupPathA(entry.file + "/../" + picture));
    }
}

}  // namespace Tarnhold
