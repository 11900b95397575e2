#include "components/engine/conversion/Folioport.h"

#include <new>

#include "components/engine/conversion/TaskConversion.h"
#include "platform/object/Failure.h"
#include "platform/object/create.h"

namespace folioport {

Folioport::Folioport(FolioportManager& manager)
    : manager_(manager), checker_(create<IKwOfficeFormatChecker>("CKwOfficeFormatChecker")) {}

void Folioport::Execute() {
    while (const ConversionTask* task = manager_.takeTask()) convert(*task);
}

void Folioport::convert(const ConversionTask& task) {
    const auto fail = [&](HRESULT code, std::string text) { manager_.fileFailed({code, task.id, std::move(text)}); };
    try {
        if (!checker_) throw Failure(errorUnexpected, "the component CKwOfficeFormatChecker is missing");
        TaskConversion(manager_, *checker_, task).run();
    } catch (const Cancelled& cancelled) {
        // Only news when it wasn't the batch that was stopped: a shared document has other users too.
        fail(E_ABORT, cancelled.what());
    } catch (const Failure& failure) {
        fail(failure.code(), failure.text());
    } catch (const std::bad_alloc&) {
        fail(errorUnexpected, "not enough memory");
    } catch (const std::exception& error) {
        fail(errorUnexpected, error.what());
    }
}

}  // namespace folioport
