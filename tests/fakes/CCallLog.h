#pragma once

#include "tests/fakes/ICallLog.h"

namespace folioport {

class CCallLog : public ICallLog {
public:
    std::vector<std::string> calls() const override;
    void clear() override;

    /// For the fakes: adds a line such as "COfficeTxtFile.LoadFromFile a.txt <Options/>".
    static void add(std::string call);
};

}  // namespace folioport
