#pragma once

#include <limits>
#include <memory>

#include "components/pdfreader/colors/ColorCache.h"
#include "components/pdfreader/content/ContentCache.h"
#include "components/pdfreader/content/forms/BlendModeFinder.h"
#include "components/pdfreader/content/forms/SharedForms.h"
#include "components/pdfreader/content/operators/ExtGState.h"
#include "components/pdfreader/fontexport/FontFileCache.h"
#include "components/pdfreader/fonts/FontCache.h"
#include "components/pdfreader/images/ImageCache.h"
#include "components/pdfreader/patterns/PatternCache.h"
#include "components/pdfreader/settings/EngineSettings.h"
#include "components/pdfreader/settings/WorkFolder.h"
#include "components/pdfreader/text/SType3FontCache.h"
#include "graphics/drawing/WorkOfPages.h"

namespace folioport::pdfreader {

/// What is kept from one page of a document to the next. One thread uses it at a time, and it must not outlive the
/// document.
class DrawingContext {
public:
    /// What all contexts of a document have in common.
    struct Shared {
        const EngineSettings& settings = EngineSettings::shared();
        std::shared_ptr<WorkFolder> workFolder = std::make_shared<WorkFolder>();
        ImageCache::Usage imageUsage = std::make_shared<std::atomic<std::size_t>>();
        std::atomic<std::size_t> contexts = 0;
        double mostWorkOfPage = 10e9;  // nanoseconds, as all work
        graphics::WorkOfPages::Allowance allowance;
        graphics::WorkOfPages workOfPages;

        /// That of a page so far. Throws Failure when the document's pages have cost too much together.
        void addWork(int page, double work);
    };

    explicit DrawingContext(std::shared_ptr<Shared> shared = std::make_shared<Shared>());
    DrawingContext(const DrawingContext&) = delete;
    DrawingContext& operator=(const DrawingContext&) = delete;
    ~DrawingContext() { --shared_->contexts; }

    /// Forgets what earlier pages have cost, and begins anew when it holds more than its share of memory.
    void beginPage(int number = 1, double fineness = 1);
    /// Throws Failure when the document's pages have cost too much together.
    void endPage(int number);
    /// Of the page, however often it is run.
    const graphics::Workload& work() const { return work_; }

    const EngineSettings& settings() const { return shared_->settings; }

    ImageCache& images() { return images_; }
    ColorCache& colors() { return caches_->colors; }
    PatternCache& patterns() { return caches_->patterns; }
    FontCache& fonts() { return caches_->fonts; }
    FontFileCache& fontFiles() { return caches_->fontFiles; }
    SType3FontCache& type3Glyphs() { return caches_->type3Glyphs; }
    ContentCache& contents() { return caches_->contents; }
    ObjectCache<ExtGState>& extGStates() { return caches_->extGStates; }
    SharedForms& sharedForms() { return caches_->sharedForms; }
    BlendModeFinder& blendModes() { return caches_->blendModes; }
    BlendModeFinder& blendModesAndMasks() { return caches_->blendModesAndMasks; }

private:
    struct Caches {
        Caches(const Shared& shared, const graphics::Workload& work)
            : colors(work), patterns(colors), fonts(shared.settings), fontFiles(shared.workFolder) {}

        ColorCache colors;
        PatternCache patterns;
        FontCache fonts;
        FontFileCache fontFiles;
        SType3FontCache type3Glyphs;
        ContentCache contents;
        ObjectCache<ExtGState> extGStates;
        SharedForms sharedForms;
        BlendModeFinder blendModes{BlendModeFinder::Finds::blendModes};
        BlendModeFinder blendModesAndMasks{BlendModeFinder::Finds::blendModesAndSoftMasks};
    };

    std::shared_ptr<Shared> shared_;
    graphics::Workload work_;
    double fineness_ = 1;  // see WorkOfPages
    ImageCache images_;
    std::unique_ptr<Caches> caches_;
};

}  // namespace folioport::pdfreader
