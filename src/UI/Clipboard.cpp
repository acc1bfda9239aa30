/*
 * Hands the text to the system and, on some platforms, shows a picture that is made once per scene
 * and then reused.
 */
#include "src/UI/Clipboard.h"

#include "engine/draw/Sprite.h"
#include "engine/scene/Screen.h"
#include "engine/scene/Stage.h"
#include "platform/Device.h"
#include "platform/Native.h"

void Clipboard::doCopyTextToSystem(const std::string& text)
{
    constexpr const char* kName = "copySuccSprite";
    constexpr int kAboveAll = 999999999;
    Native::doSystemCopy(text);
    Scene* scene = Stage::shared().scene();
    if (!scene || !(Device::shared().isIOS() || Device::shared().isMac())) return;

    Node* picture = scene->find(kName);
    if (!picture) {
        picture = &scene->add(std::make_shared<Sprite>("commonpics/copy_success.png"), kAboveAll);
        picture->setName(kName);
        picture->mark("isForbidPause", true);
    }
    picture->setPosition(Screen::center());
    picture->setVisible(true);
    // Drops the hide still pending from an earlier copy, which would cut the new second short.
    picture->stopAll();
    picture->run(sequence(delay(1), hide()));
}
