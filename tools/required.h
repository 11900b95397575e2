/*
 * Turns a null component and any result other than S_OK into exceptions, so that tools can call
 * one step after another without checks. An object from required is later passed to requireDone
 * along with the result of a call on it, because the message of the exception is asked from that
 * same object.
 */
#pragma once

#include <stdexcept>
#include <string>

#include "interfaces/IKwLastError.h"
#include "platform/object/Result.h"
#include "platform/object/create.h"

// How tools use components: failures are thrown.

namespace folioport::tools {

template <class Interface>
Ref<Interface> required(const std::string& className) {
    Ref<Interface> object = create<Interface>(className);
    if (!object) throw std::runtime_error(className + " is missing");
    return object;
}

template <class Interface>
void requireDone(HRESULT result, const Ref<Interface>& object) {
    if (result != S_OK) throw std::runtime_error(object.template as<IKwLastError>()->LastError());
}

}  // namespace folioport::tools
