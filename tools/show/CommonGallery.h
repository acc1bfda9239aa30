#pragma once

#include "engine/scene/Node.h"
#include "engine/text/Label.h"

/// Shows the shared parts of the screens at work: counting labels, a coin flight, a popup over a scene that
/// waits, a scratch card and the common button in each of its states.
class CommonGallery : public Node {
public:
    CommonGallery();

private:
    void addButtons();
    void addCard();
    void collect();
    void openPopup();

    std::shared_ptr<Node> ui_;
    Label* coins_;
    double balance_ = 1250000;
};
