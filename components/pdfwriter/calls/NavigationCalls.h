/*
 * Creates and changes destinations, annotations and outline items, each kind with its own current
 * object. A Create call makes the object in the open document and enters it in the selection of
 * its kind; the setters then act on whichever object is current there. The kinds meet in two
 * places: a link annotation and an outline item both take the current destination as their target,
 * so that has to be set up first. The calls that take XML work on the open document as a whole.
 */
#pragma once

#include "components/pdfwriter/calls/WriterCore.h"
#include "components/pdfwriter/calls/descriptions.h"

namespace folioport::pdfwriter {

/// The calls of IPDFWriter on destinations, annotations and the outline.
class NavigationCalls : public virtual WriterCore {
public:
    // The destination gets the page that is current at this moment, so select the page before the
    // call.
    HRESULT CreateNewDestination() override {
        return call([&] { open().newDestination(pages().GetCurrentPage()); });
    }
    // Like the other DestSet calls, changes the current destination, and fails with
    // invalidDestination if there is none.
    HRESULT DestSetXYZ(double left, double top, double zoom) override {
        return call([&] { destination().SetXYZ(left, top, zoom); });
    }
    HRESULT DestSetFit() override {
        return call([&] { destination().SetFit(); });
    }
    HRESULT DestSetFitH(double top) override {
        return call([&] { destination().SetFitH(top); });
    }
    HRESULT DestSetFitV(double left) override {
        return call([&] { destination().SetFitV(left); });
    }
    HRESULT DestSetFitR(double left, double bottom, double right, double top) override {
        return call([&] { destination().SetFitR({left, bottom, right, top}); });
    }
    HRESULT DestSetFitB() override {
        return call([&] { destination().SetFitB(); });
    }
    HRESULT DestSetFitBH(double top) override {
        return call([&] { destination().SetFitBH(top); });
    }
    HRESULT DestSetFitBV(double left) override {
        return call([&] { destination().SetFitBV(left); });
    }
    HRESULT SetCurrentDest(std::int32_t index) override {
        return call([&] { open().destinations.select(index); });
    }
    HRESULT GetCurrentDestIndex(std::int32_t& index) override {
        return call([&] { open().destinations.readIndex(index, CPdfError::noCurrentDestination); });
    }

    // The encoder is looked up before the annotation is made, so a failure there adds nothing. It
    // is not handed to the annotation, which gets only the text.
    HRESULT CreateTextAnnot(double left, double bottom, double right, double top, const std::string& text,
                            const std::string& encoder) override {
        return call([&] {
            requireEncoder(encoder);
            open().add(CPdfAnnotation::CreateTextAnnot(pages().GetCurrentPage(), {left, bottom, right, top}, text));
        });
    }
    // The target is fetched first: without a current destination the call fails with
    // noCurrentDestination, and no annotation is added.
    HRESULT CreateLinkAnnot(double left, double bottom, double right, double top) override {
        return call([&] {
            const CPdfDestination& target = open().destinations.current(CPdfError::noCurrentDestination);
            open().add(CPdfAnnotation::CreateLinkAnnot(pages().GetCurrentPage(), {left, bottom, right, top}, target));
        });
    }
    // Needs no destination, as the target is the address itself.
    HRESULT CreateUriLinkAnnot(double left, double bottom, double right, double top, const std::string& url) override {
        return call([&] {
            open().add(CPdfAnnotation::CreateUriLinkAnnot(pages().GetCurrentPage(), {left, bottom, right, top}, url));
        });
    }
    // The dash phase is ignored; only the lengths on and off are passed on.
    HRESULT ArbAnnotationSetBorderStyle(std::int32_t style, double width, std::int32_t dashOn, std::int32_t dashOff,
                                        std::int32_t /*dashPhase*/) override {
        return call([&] { annotation().SetArbBorderStyle(style, width, dashOn, dashOff); });
    }
    HRESULT LinkAnnotationSetBorderStyle(double width, std::int32_t dashOn, std::int32_t dashOff) override {
        return call([&] { annotation().SetLinkBorderStyle(width, dashOn, dashOff); });
    }
    HRESULT LinkAnnotationSetHighlightMode(std::int32_t mode) override {
        return call([&] { annotation().SetLinkHighlightMode(mode); });
    }
    HRESULT TextAnnotationSetIcon(std::int32_t icon) override {
        return call([&] { annotation().SetTextIcon(icon); });
    }
    HRESULT TextAnnotationSetOpened(bool opened) override {
        return call([&] { annotation().SetTextOpened(opened); });
    }
    HRESULT SetCurrentAnnot(std::int32_t index) override {
        return call([&] { open().annotations.select(index); });
    }
    HRESULT GetCurrentAnnotIndex(std::int32_t& index) override {
        return call([&] { open().annotations.readIndex(index, CPdfError::noCurrentAnnotation); });
    }
    // Does not depend on a current annotation, since the links are added to the open document.
    HRESULT MakeAnnotationFromXml(const std::string& xml) override {
        return call([&] { addLinksFromXml(open(), xml); });
    }

    // The result of find is passed on as the parent without a check, unlike the mask index in
    // SetImageMaskImage, so an index with no outline item is not refused here. The encoder is
    // again only looked up, before anything is added.
    HRESULT CreateNewOutline(std::int32_t parentIndex, const std::string& title, const std::string& encoder) override {
        return call([&] {
            requireEncoder(encoder);
            open().newOutline(open().outlines.find(parentIndex), title);
        });
    }
    // Joins two selections, so an outline item and a destination must both be current; the error
    // tells which is missing, invalidOutline or invalidDestination.
    HRESULT OutlineSetCurrentDestination() override {
        return call([&] { outline().SetDest(destination()); });
    }
    HRESULT SetOutlineOpened(bool opened) override {
        return call([&] { outline().SetOpened(opened); });
    }
    HRESULT SetCurrentOutline(std::int32_t index) override {
        return call([&] { open().outlines.select(index); });
    }
    HRESULT GetCurrentOutlineIndex(std::int32_t& index) override {
        return call([&] { open().outlines.readIndex(index, CPdfError::noCurrentOutline); });
    }
    HRESULT MakeOutlineFromXml(const std::string& xml) override {
        return call([&] { addChaptersFromXml(open(), xml); });
    }

private:
    // An empty name asks for no encoder. The encoder found is not returned: the lookup is there
    // for its effect on the document's encoders, and a failure in it stops the caller.
    void requireEncoder(const std::string& name) {
        if (!name.empty()) open().fonts.encoders().FindOrCreateEncoder(name);
    }
    // This and the next two give the setters their object or throw the "invalid" error of its
    // kind. The calls that read a current index throw the "noCurrent" errors instead.
    CPdfDestination& destination() { return open().destinations.current(CPdfError::invalidDestination); }
    CPdfAnnotation& annotation() { return open().annotations.current(CPdfError::invalidAnnotation); }
    CPdfOutline& outline() { return open().outlines.current(CPdfError::invalidOutline); }
};

}  // namespace folioport::pdfwriter
