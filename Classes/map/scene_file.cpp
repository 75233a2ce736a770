// A map's file: its root element, and the list of files to load ahead.
#include "Classes/att/xml_fields.h"
#include "Classes/map/preload.h"
#include "Classes/map/scene.h"
#include "foundation/content.h"
#include "foundation/log.h"
#include "foundation/text.h"

namespace Tarnhold {

namespace {

// "1;2;3;4"; a last number without a partner is left out.
std::vector<std::pair<int, int>> readPairs(const XString& text) {
    using Number = PropertyGridEditor::DecimalConvert<int32_t>;
    const std::vector<XString> numbers = piecesOf(text, ";");
    std::vector<std::pair<int, int>> pairs;
    for (size_t i = 0; i + 1 < numbers.size(); i += 2)
        pairs.emplace_back(Number::FromString(numbers[i]), Number::FromString(numbers[i + 1]));
    return pairs;
}

}  // namespace

bool Scene::PrepareLoadScene(const XString& path) {
    XmlParse document;
    const XmlNode* refs =
        LoadXmlFromFile(document, path, false, true) ? document.FindFirstNode("Refs") : nullptr;
    return refs && PrepareLoadSceneFromXml(*refs);
}

bool Scene::PrepareLoadSceneFromXml(const XmlNode& refs) {
    const std::vector<XString> files = piecesOf(refs.text, "\r\n\t");  // lines may be indented
    for (const XString& file : files)
        preloadFile(file);
    return true;
}

bool Scene::LoadScene(const XString& path) {
    fileName = path;
    XmlParse document;
    if (LoadXmlFromFile(document, path, true, true) && SerializeXml(document, 1) && AfterSerializeXml())
        return true;
    logLine("Scene::LoadScene(%s) failed to serialize xml file", path.c_str());
    DetachScene();
    return false;
}

void Scene::fields(XmlFields& x) {
    uint32_t version = 1;
    engine::Point size{SceneSize.width, SceneSize.height};
    x("Version", version)("Size", size)("BattleOrigin", BattleOrigin)("BornLocation", BornLocation);
    x("Classify", Classify).translated("SceneName", SceneName)("MinLevel", MinLevel)("MaxLevel", MaxLevel);
    x("Music", Music)("BattleStages", BattleStages);
    if (!x.reads) return;
    SceneSize = {size.x, size.y};
    ps = readPairs(x.node.FindAttribValue("ps"));
    area = readPairs(x.node.FindAttribValue("area"));
}

int Scene::SerializeXml(XmlNode& node, int read) {
    XmlFields x(node, read);
    fields(x);
    auto serialize = [read](Layer& layer, XmlNode& element) {
        return layer.SerializeXml(element, read) && layer.SerializeXmlWithShape(element, read);
    };
    if (!read) {
        for (int32_t index = 0; index < Layer_Count; ++index) {
            XmlNode& element = *node.AddNode("Layer");
            element.AddAttrib("Index") = PropertyGridEditor::PropertyConvert<int32_t>::ToString(index);
            if (!serialize(*layers_[size_t(index)], element)) return 0;
        }
        return 1;
    }
    for (int position = 0; XmlNode* element = node.FindNextNode(position, "Layer");) {
        uint32_t index;
        XmlFields(*element, true)("Index", index);
        if (index < Layer_Count && !serialize(layerToRead(index), *element)) return 0;
    }
    return 1;
}

}  // namespace Tarnhold
