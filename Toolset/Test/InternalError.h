#pragma once

#include "Platform/Vantle/Errors.h"

#include <memory>

// Whether the code ends in an internal error: EXPECT_TRUE(RaisesInternalError([&] { array[3] = 0; }));
template<class TCode>
bool RaisesInternalError(const TCode& code)
{
    try {
        code();
    } catch (Vtl::CException* e) {
        const std::unique_ptr<Vtl::CException> exception(e);
        return exception->Name == u"InternalError";
    }
    return false;
}
