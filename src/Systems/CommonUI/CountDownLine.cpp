/*
 * Builds a label above a thin line and, once on the screen, shrinks the line until the time is
 * over. Then it calls touchFunc, if there is one.
 */
#include "src/Systems/CommonUI/CountDownLine.h"

#include "engine/draw/ColorLayer.h"
#include "src/UI/Popup/HandsFree.h"

CountDownLine::CountDownLine(const Options& options)
{
    setName("countdownLine");
    auto& text = add(std::make_shared<Label>("commonfonts/GLOBER_XBOLD.ttf", options.fontSize));
    text.setName("label");
    text.setText(options.text);
    text.setOutline({20, 11, 46}, 2);
    text.setPosition(0, 15);

    Node& line = add(std::make_shared<ColorLayer>(Color{255, 224, 138}, options.size));
    line.setPosition(0, -4);
    // Its window is known once the line is on the screen.
    run(call([this, &line, seconds = options.runTime, timeIsOver = options.touchFunc] {
        // The scale falls from 1 to 0 over the time that patience() grants, which need not be
        // runTime itself.
        run(sequence(progress(HandsFree::patience(*this, seconds), 1, 0,
                              [&line](double left) { line.setScale(static_cast<float>(left), 1); }),
                     call([timeIsOver] {
                         // Calling an empty std::function would throw.
                         if (timeIsOver) timeIsOver();
                     })));
    }));
}
