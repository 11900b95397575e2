/*
 * Creates a component by its class name or throws, with a text from whyNotCreated() and a code the
 * caller can choose, so callers needn't test the reference.
 */
#pragma once

#include <string>

#include "platform/object/Failure.h"
#include "platform/object/Ref.h"
#include "platform/object/create.h"

namespace folioport::common {

/// Throws Failure for a missing component.
template <class T>
Ref<T> createOrFail(const char* className, HRESULT code = errorUnexpected) {
    if (Ref<T> object = create<T>(className)) return object;
    throw Failure(code, whyNotCreated(className, std::string("the component ") + className + " is missing"));
}

}  // namespace folioport::common
