#include "art/Drawing.h"
#include "engine/core/Text.h"

#include <pugixml.hpp>
#include <sstream>
#include <stdexcept>

namespace {

std::string hex(const Tint& tint)
{
    auto byte = [](double value) { return static_cast<int>(value * 255 + 0.5); };
    return format("#%02X%02X%02X", byte(tint.r), byte(tint.g), byte(tint.b));
}

/// With the colours that SVG's own fills and gradients take from the main finish.
std::string coloured(std::string content, const Ramp& main)
{
    const std::pair<const char*, double> places[] = {
        {"{shine}", 0.92}, {"{light}", 0.8}, {"{middle}", 0.5}, {"{dark}", 0.2}, {"{night}", 0.06}};
    if (content.find('{') == std::string::npos) return content;
    for (const auto& [name, place] : places) content = replaceAll(content, name, hex(main.at(place)));
    return content;
}

Tint glowOf(const Ramp& ramp)
{
    return ramp.at(0.85).faded(0.8);
}

Finish readFinish(const pugi::xml_node& element, const std::string& main)
{
    std::string name = element.attribute("finish").value();
    if (name == "main") name = main;
    Finish result = finish(name);
    bool flat = result.ramp.stops.size() == 1;
    result.bevel = element.attribute("bevel").as_double(flat ? 0 : 5);
    result.gloss = element.attribute("gloss").as_double(0);
    result.fall = element.attribute("fall").as_double(result.fall);
    if (double width = element.attribute("rim").as_double(0)) result.rims.push_back({tint(0x2A1038), width});
    if (double size = element.attribute("shadow").as_double(0)) result = result.withShadow(size, size / 2);
    if (double size = element.attribute("glow").as_double(0))
        result = result.withGlow(glowOf(result.ramp), size);
    return result;
}

/// Letters become paths, so that a drawing looks the same whatever fonts the machine prefers.
void traceTexts(pugi::xml_node node)
{
    for (pugi::xml_node child : node.children()) traceTexts(child);
    if (node.name() != std::string("text")) return;
    std::string words = node.child_value(), anchor = node.attribute("text-anchor").value();
    std::string file = node.attribute("font-family").as_string("Lato-Black");
    Typeface font{file + (file.starts_with("League") ? ".otf" : ".ttf"),
                  node.attribute("font-size").as_double(16)};
    double start = anchor == "middle" ? 0.5
                   : anchor == "end"  ? 1
                                      : 0,
           width = letters::measure(words, font).width;
    std::string place = format("translate(%.3f %.3f)", node.attribute("x").as_double() - start * width,
                               node.attribute("y").as_double());
    std::string turn = node.attribute("transform").value();
    for (const char* name : {"x", "y", "text-anchor", "font-family", "font-size", "transform"})
        node.remove_attribute(name);
    node.remove_children();
    node.set_name("path");
    node.append_attribute("transform") = (turn + " " + place).c_str();
    node.append_attribute("d") = letters::pathData(words, font).c_str();
}

std::string textOf(const pugi::xml_node& element)
{
    std::ostringstream text;
    element.print(text, "", pugi::format_raw);
    return text.str();
}

} // namespace

Drawing::Drawing(const std::string& svg)
{
    pugi::xml_document document;
    pugi::xml_parse_result parsed = document.load_string(svg.c_str());
    pugi::xml_node root = document.child("svg");
    if (!parsed || !root) throw std::runtime_error(std::string("no SVG drawing: ") + parsed.description());
    traceTexts(root);
    std::istringstream numbers(root.attribute("viewBox").as_string("0 0 100 100"));
    if (!(numbers >> box_.x >> box_.y >> box_.width >> box_.height))
        throw std::runtime_error("its viewBox is broken");
    outline_ = root.attribute("outline").as_double(0.02 * std::max(box_.width, box_.height));

    main_ = root.attribute("main").as_string("violet");
    std::string shared; // gradients and styles that other elements use
    for (pugi::xml_node element : root.children()) {
        std::string name = element.name();
        if (name == "defs" || name == "style") {
            shared += textOf(element);
            continue;
        }
        if (name.empty()) continue;
        Layer layer{shared + textOf(element)};
        layer.finished = element.attribute("finish");
        if (layer.finished) layer.finish = readFinish(element, main_);
        layer.isMain = element.attribute("finish").as_string() == std::string("main");
        layers_.push_back(std::move(layer));
    }
}

Shape Drawing::silhouette() const
{
    std::string all;
    for (const Layer& layer : layers_) all += layer.content;
    return shapes::svg(all);
}

void Drawing::paint(Paper& paper, Rect box, const std::string& colour) const
{
    double scale = std::min(box.width / box_.width, box.height / box_.height);
    cairo_save(paper.pen());
    cairo_translate(paper.pen(), box.center().x, box.center().y);
    cairo_scale(paper.pen(), scale, scale);
    cairo_translate(paper.pen(), -box_.center().x, -box_.center().y);
    if (outline_ > 0) {
        // Thin on small pictures, but never thinner than one can see.
        double width = std::max(outline_, 1.2 / scale);
        paper.draw(silhouette(), flat(tint(0x2A1038)).withRim(tint(0x2A1038), width));
    }
    Ramp main = finish(colour.empty() ? main_ : colour).ramp;
    for (const Layer& layer : layers_) {
        Shape shape = shapes::svg(coloured(layer.content, main));
        Finish surface = layer.finish;
        if (layer.isMain) {
            surface.ramp = main;
            surface.glow.tint = glowOf(main);
        }
        if (layer.finished)
            paper.draw(shape, surface);
        else
            shape(paper.pen());
    }
    cairo_restore(paper.pen());
}
