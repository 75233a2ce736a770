// Builds a CommonMultiLayer from a layout. It has no control type of its own: whoever needs one registers it,
// layouts.registXmlLoader("pages", CMultiLayerXmlLoader::create()).
#pragma once

#include "Classes/UI/Controller/controls/CommonMultiLayer.h"
#include "Classes/UI/Controller/layout/CXmlLoader.h"

namespace Tarnhold {

class CMultiLayerXmlLoader : public CTypeXmlLoader<CommonMultiLayer> {
public:
    static CMultiLayerXmlLoader* create() { return engine::make<CMultiLayerXmlLoader>(); }
    CMultiLayerXmlLoader();
};

}  // namespace Tarnhold
