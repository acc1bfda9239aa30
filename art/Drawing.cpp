#include "art/Drawing.h"
#include "engine/Text.h"

#include <pugixml.hpp>
#include <sstream>
#include <stdexcept>

namespace {

Tint parseTint(const std::string& text)
{
    return tint(static_cast<uint32_t>(std::stoul(text.substr(1), nullptr, 16)));
}

Finish readFinish(const pugi::xml_node& element, const std::string& main)
{
    std::string name = element.attribute("finish").value();
    if (name == "main") name = main;
    Finish result;
    if (name[0] == '#') {
        std::vector<std::string> colours = split(name, ' ');
        result = smooth(parseTint(colours.front()), parseTint(colours.back()));
    } else {
        result = finish(name);
    }
    bool flat = result.ramp.stops.size() == 1;
    result.bevel = element.attribute("bevel").as_double(flat ? 0 : 5);
    result.gloss = element.attribute("gloss").as_double(0);
    result.fall = element.attribute("fall").as_double(result.fall);
    if (double width = element.attribute("rim").as_double(0)) result.rims.push_back({tint(0x2A1038), width});
    if (double size = element.attribute("shadow").as_double(0)) result = result.withShadow(size, size / 2);
    if (double size = element.attribute("glow").as_double(0))
        result = result.withGlow(result.ramp.at(0.85).faded(0.8), size);
    return result;
}

/// Letters become paths, so that a drawing looks the same whatever fonts the machine prefers.
void traceTexts(pugi::xml_node node)
{
    for (pugi::xml_node child : node.children()) traceTexts(child);
    if (node.name() != std::string("text")) return;
    std::string words = node.child_value(), anchor = node.attribute("text-anchor").value();
    std::string file = node.attribute("font-family").as_string("Lato-Black");
    Font font{file + (file.starts_with("League") ? ".otf" : ".ttf"),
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
    for (const Layer& layer : layers_) {
        Shape shape = shapes::svg(layer.content);
        Finish surface = layer.finish;
        if (layer.isMain && !colour.empty()) surface.ramp = finish(colour).ramp;
        if (layer.finished)
            paper.draw(shape, surface);
        else
            shape(paper.pen());
    }
    cairo_restore(paper.pen());
}
