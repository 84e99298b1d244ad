/*
 * Checks what an exception carries and what becomes of it: a failed CheckInternal names its file
 * and line, and ProcessException prints an exception to stderr and deletes it.
 */
#include "Platform/Vantle/Errors.h"

#include <gtest/gtest.h>

#include <memory>

using namespace Vtl;

TEST(Errors, AnInternalErrorNamesTheLineOfTheCheck)
{
    // Counts on the check standing exactly two lines below; a line put between them breaks the
    // test.
    const int line = __LINE__ + 2;
    try {
        CheckInternal(false);
        FAIL();
    } catch (CException* e) {
        const std::unique_ptr<CException> exception(e);
        EXPECT_EQ(exception->Name, u"InternalError");
        EXPECT_EQ(exception->Texts[0], u"ErrorsTest.cpp");
        EXPECT_EQ(exception->Texts[1], UnicodeStr(line));
    }
}

TEST(Errors, ProcessExceptionTracesAndDeletesIt)
{
    // Static, because a local class can't use the automatic variables around it.
    static bool isDeleted;
    struct CCancelled : CUserException {
        using CUserException::CUserException;
        ~CCancelled() override { isDeleted = true; }
    };
    testing::internal::CaptureStderr();
    ProcessException(new CCancelled(u"Cancelled", u"page", {}, u"\u00E9"));
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "Cancelled page \u00E9\n");
    EXPECT_TRUE(isDeleted);
}
