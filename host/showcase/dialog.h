// A lacquer panel over the dimmed screen. It pops in, and closes by its button or the back key.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "host/showcase/widgets.h"

namespace showcase {

class Dialog : public Tarnhold::CommonLayer {
public:
    using Layer::init;
    bool init(const XString& title, Size size);

    void close();
    void backKeyPressed() override { close(); }

protected:
    // Holds the dialog's content; (0, 0) is its bottom left corner.
    Layer* panel() const { return panel_; }

private:
    void closeClicked(Object*) { close(); }

    Layer *mask_ = nullptr, *panel_ = nullptr;
};

}  // namespace showcase
