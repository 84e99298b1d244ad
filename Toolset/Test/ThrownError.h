#pragma once

#include "Platform/Vantle/Errors.h"

#include <memory>
#include <string>

// The name of the error that an action throws, empty if it throws none:
//     EXPECT_EQ(ThrownError([&] { array.DeleteAt(3); }), "InternalError");
template<class TAction>
std::string ThrownError(const TAction& action)
{
    try {
        action();
        return {};
    } catch (Vtl::CException* e) {
        const std::unique_ptr<Vtl::CException> exception(e);
        return Vtl::ToUtf8(exception->Name);
    }
}
