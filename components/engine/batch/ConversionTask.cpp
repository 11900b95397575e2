/*
 * Turns a task XML into the list of conversions of a batch. Each "Document" element becomes one
 * task, with its source and any number of destinations, and is checked as soon as it is read. The
 * first incomplete one rejects the whole XML, so a batch never starts with only part of its tasks.
 */
#include "components/engine/batch/ConversionTask.h"

#include <algorithm>

#include "platform/files/XmlFileNames.h"
#include "platform/object/Failure.h"
#include "platform/text/numbers.h"

namespace folioport::engine {

namespace {

ConversionTask parseTask(pugi::xml_node document) {
    const pugi::xml_node source = document.child("Source");
    ConversionTask task;
    // The empty file name makes IsValid() fail, so a missing source is reported by parseTasks()
    // like any other gap.
    if (!source) return task;
    task.fileName = XmlFileNames::fileFor(source.attribute("filename").value());
    task.id = leadingNumber(source.attribute("id").value());
    // A missing type is no error: -1 leaves the choice to the content here, and to the extension
    // for a destination.
    task.type = leadingNumber(source.attribute("filetype").as_string("-1"));
    task.options = source.child("Options");
    for (const pugi::xml_node destination : document.child("Destinations").children("Destination")) {
        task.destinations.push_back({XmlFileNames::fileFor(destination.attribute("filename").value()),
                                     leadingNumber(destination.attribute("filetype").as_string("-1")),
                                     destination.child("Options")});
    }
    return task;
}

}  // namespace

bool ConversionTask::IsValid() const {
    return !fileName.empty() && id != -1 && !destinations.empty() &&
           std::ranges::none_of(destinations, [](const auto& destination) { return destination.fileName.empty(); });
}

std::vector<ConversionTask> parseTasks(const std::string& taskXml) {
    const auto document = withCode(errorTaskXml, [&] { return XmlDocument::parse(taskXml); });
    if (document->root().name() != std::string_view("Folioport")) {
        throw Failure(errorTaskXml, "the root element isn't \"Folioport\"");
    }
    std::vector<ConversionTask> tasks;
    for (const pugi::xml_node node : document->root().children("Document")) {
        tasks.push_back(parseTask(node));
        // The option nodes are only handles into the parsed document and would dangle without it,
        // so each task shares its ownership.
        tasks.back().taskXml = document;
        if (!tasks.back().IsValid()) {
            // The size already includes the refused task, so the number counts from 1: the second
            // "Document" is "document 2".
            throw Failure(errorTaskXml, "document " + std::to_string(tasks.size()) + " lacks a file name, an id or a " +
                                            "destination");
        }
    }
    return tasks;
}

}  // namespace folioport::engine
