// The game's controls, page by page, to be looked at and tried: each page is a layout in content/gallery/.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/app/GameApp.h"

namespace gallery {

// The game, with the list of pages in place of its first screen.
class Gallery : public Tarnhold::GameApp {
public:
    bool onLaunch() override;
};

// A source file adds its page with one line: const Page<ListsPage> page("lists");
class AnyPage {
public:
    using Builder = Tarnhold::CommonLayer* (*)(const char* layout, engine::Node* parent);

    AnyPage(const char* name, Builder build);
};

template <class Dialog>
struct Page : AnyPage {
    explicit Page(const char* name)
        : AnyPage(name, [](const char* layout, engine::Node* parent) -> Tarnhold::CommonLayer* {
              return Tarnhold::UIXMLMgr::createLayerWithXmlByPath<Dialog>(layout, parent);
          }) {}
};

}  // namespace gallery
