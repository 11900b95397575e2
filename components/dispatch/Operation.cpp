#include "components/dispatch/Operation.h"

#include "components/common/requireSuccess.h"
#include "platform/object/Failure.h"

namespace folioport::dispatch {

void Operation::load(IKwOfficeFileTemplate& component, const std::filesystem::path& sourceFile,
                     const std::filesystem::path& destinationFolder, const std::string& xmlOptions) {
    run(component, [&] { return component.LoadFromFile(sourceFile, destinationFolder, xmlOptions, stop_); });
}

void Operation::save(IKwOfficeFileTemplate& component, const std::filesystem::path& destinationFile,
                     const std::filesystem::path& sourceFolder, const std::string& xmlOptions) {
    run(component, [&] { return component.SaveToFile(destinationFile, sourceFolder, xmlOptions, stop_); });
}

void Operation::run(IKwOfficeFileTemplate& component, const std::function<HRESULT()>& call) {
    HRESULT result;
    {
        const Subscription subscription = component.Subscribe(*this);
        result = call();
    }
    if (cancelled_) throw Cancelled();
    if (hadEnough_ && result == E_ABORT) return;
    common::requireSuccess(result, component, "the format component failed");
}

void Operation::OnProgressEx(std::int32_t, std::int32_t percent, std::int16_t& cancel) {
    try {
        if (!cancelled_) report(percent);
    } catch (const Cancelled&) {
        cancelled_ = true;
    }
    if (enough_ && enough_()) hadEnough_ = true;
    if (cancelled_ || hadEnough_) cancel = 1;
}

}  // namespace folioport::dispatch
