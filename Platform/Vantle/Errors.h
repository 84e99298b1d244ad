#pragma once

#include "Platform/Vantle/UnicodeString.h"

namespace Vtl {

struct CError {
    const CUnicodeString Name;
};                                                                  // a named error, made as a static object
extern const CError ERR_BAD_ARCHIVE, ERR_UNKNOWN_CLASS, ERR_MODULE; // the last two ours

class CException { // thrown as a pointer to a new object
public:
    explicit CException(const CUnicodeString& name, const CUnicodeString& text1 = {}, const CUnicodeString& text2 = {},
        const CUnicodeString& text3 = {});
    virtual ~CException();
    const CUnicodeString Name;     // the error's name, u"InternalError" or u"MemoryException"
    const CUnicodeString Texts[3]; // of an internal error: source, line
};
class CUserException : public CException {
public:
    using CException::CException;
};

[[noreturn]] void GenerateInternalError(const char* source, int line);
[[noreturn]] void GenerateCheck(const CError& error, const CUnicodeString& text1 = {}, const CUnicodeString& text2 = {},
    const CUnicodeString& text3 = {});
[[noreturn]] void ThrowMemoryException();

inline void CheckInternal(bool condition, const char* source = __builtin_FILE(), int line = __builtin_LINE())
{
    if (!condition) [[unlikely]]
        GenerateInternalError(source, line);
}

void ProcessException(CException* exception) noexcept; // traces it and deletes it
void Trace(const CUnicodeString& text) noexcept;       // to standard error

}
