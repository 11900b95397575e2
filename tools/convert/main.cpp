#include <atomic>
#include <cstdio>
#include <initializer_list>
#include <set>

#include <errno.h>
#include <signal.h>
#include <unistd.h>

#include "interfaces/IKwLastError.h"
#include "interfaces/IKwOfficeUniversalConverter.h"
#include "platform/object/Failure.h"
#include "platform/object/create.h"
#include "tools/convert/Batch.h"
#include "tools/convert/CommandLine.h"
#include "tools/convert/Screen.h"
#include "tools/tuneAllocator.h"

namespace folioport::tools {
namespace {

constexpr int someFailed = 1;
constexpr int wrongCall = 2;
constexpr int signalled = 128;
constexpr int batchEnded = SIGUSR1;  // wakes the main thread, which waits for signals only

/// Hears the engine and puts on the screen what the user should know.
class Report : public BatchListener {
public:
    Report(const Batch& batch, Screen& screen) : batch_(batch), screen_(screen) {}

    void OnProcess(std::int32_t percent) override { screen_.showProgress(percent); }
    void OnError(std::int32_t code, std::int32_t id) override {
        hasFailed_ = true;
        failedId_ = id;
        failedCode_ = code;
    }
    void OnErrorWide(const std::string& description, std::int16_t&) override {
        screen_.writeLine(batch_.failureLine(failedId_, description, failedCode_));
    }
    void OnDestinationFileComplete(std::int32_t id) override { convertedIds_.insert(id); }
    void OnComplete() override {
        isComplete_ = true;
        kill(getpid(), batchEnded);
    }

    bool isComplete() const { return isComplete_; }
    bool hasFailed() const { return hasFailed_; }
    /// Known once the batch is complete.
    const std::set<std::int32_t>& convertedIds() const { return convertedIds_; }

private:
    const Batch& batch_;
    Screen& screen_;
    std::int32_t failedId_ = -1;
    HRESULT failedCode_ = S_OK;
    std::set<std::int32_t> convertedIds_;
    std::atomic<bool> hasFailed_ = false;
    std::atomic<bool> isComplete_ = false;
};

/// Threads that start later inherit this: signals only reach those who wait for them.
sigset_t blockSignals() {
    sigset_t signals;
    sigemptyset(&signals);
    sigaddset(&signals, batchEnded);
    for (const int signal : {SIGINT, SIGTERM, SIGHUP, SIGQUIT, SIGXCPU}) {
        struct sigaction inherited {};
        sigaction(signal, nullptr, &inherited);
        // Once blocked it would no longer be ignored, as nohup wants it.
        if (inherited.sa_handler != SIG_IGN) sigaddset(&signals, signal);
    }
    pthread_sigmask(SIG_BLOCK, &signals, nullptr);
    // A write to a closed pipe or beyond a limit is to fail like any other.
    signal(SIGPIPE, SIG_IGN);
    signal(SIGXFSZ, SIG_IGN);
    return signals;
}

int convert(const CommandLine& line) {
    const sigset_t signals = blockSignals();
    const Batch batch(line);
    Screen screen;
    Report report(batch, screen);
    const auto engine = create<IKwOfficeUniversalConverter>("CKwOfficeUniversalConverter");
    if (!engine)
        throw Failure(errorUnexpected,
                      whyNotCreated("CKwOfficeUniversalConverter", "the conversion engine is missing"));
    const Subscription subscription = engine->Subscribe(report);
    if (engine->Start(batch.taskXml()) != S_OK) {
        screen.writeLine(batch.failureLine(-1, engine.as<IKwLastError>()->LastError()));
        return someFailed;
    }

    int stoppedBy = 0;
    while (!report.isComplete()) {
        int signal = 0;
        sigwait(&signals, &signal);
        // Beyond the limit of processor time the system sends its signal every second.
        if (signal == batchEnded || (signal == SIGXCPU && stoppedBy != 0)) continue;
        if (stoppedBy != 0) _exit(signalled + signal);
        stoppedBy = signal;
        engine->Stop();
    }
    if (stoppedBy != 0) return signalled + stoppedBy;
    for (const std::int32_t id : report.convertedIds()) {
        for (const std::string& line : batch.emptyTextLines(id)) screen.writeLine(line);
    }
    return report.hasFailed() ? someFailed : 0;
}

}  // namespace
}  // namespace folioport::tools

int main(int count, char** arguments) {
    using namespace folioport;
    using namespace folioport::tools;
    tuneAllocator();
    try {
        const CommandLine line = CommandLine::parse(count, arguments);
        if (line.asksForHelp) return std::fputs(usage().c_str(), stdout) < 0;
        return convert(line);
    } catch (const WrongCall& wrong) {
        std::fprintf(stderr, "%s: %s\n\n%s", program_invocation_short_name, wrong.what(), usage().c_str());
        return wrongCall;
    } catch (const std::exception& failure) {
        std::fprintf(stderr, "%s\n", failure.what());
        return someFailed;
    }
}
