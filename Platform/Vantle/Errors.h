#pragma once

#include "Platform/Vantle/UnicodeString.h"

namespace Vtl {

// A named error that a host can tell apart by its name. Each is one static object.
struct CError {
    const CUnicodeString Name;
};
extern const CError ERR_BAD_ARCHIVE;   // text: the archive's name
extern const CError ERR_UNKNOWN_CLASS; // text: the class name
extern const CError ERR_MODULE;        // texts: the module's path, the reason

// Exceptions are thrown as pointers to new objects, and who catches one owns it:
//     catch (Vtl::CException* e) { const std::unique_ptr<Vtl::CException> exception(e); ... }
// They lie on the C++ heap whatever memory manager is current, so they outlive every manager. The class lies in the
// module that threw the exception: delete it before unloading the module.
class CException {
public:
    explicit CException(const CUnicodeString& name, const CUnicodeString& text1 = {}, const CUnicodeString& text2 = {},
        const CUnicodeString& text3 = {});
    virtual ~CException();

    const CUnicodeString Name;     // the error's name, u"InternalError" or u"MemoryException"
    const CUnicodeString Texts[3]; // of an internal error: source file and line
};

// What the user caused: no fault of host or library. Cancelling an analysis is none: the call returns as usual.
class CUserException : public CException {
public:
    using CException::CException;
};

// None of these returns. GenerateCheck always throws: the caller has tested the condition.
[[noreturn]] void GenerateInternalError(const char* source, int line);
[[noreturn]] void GenerateCheck(const CError& error, const CUnicodeString& text1 = {}, const CUnicodeString& text2 = {},
    const CUnicodeString& text3 = {});
[[noreturn]] void ThrowMemoryException();

// For what can only fail by our own mistake: an internal error that names the caller's line.
inline void CheckInternal(bool condition, const char* source = __builtin_FILE(), int line = __builtin_LINE())
{
    if (!condition) [[unlikely]]
        GenerateInternalError(source, line);
}

// The end of an exception where none may get out, as in destructors: traces and deletes it.
void ProcessException(CException* exception) noexcept;

// A line on standard error.
void Trace(const CUnicodeString& text) noexcept;

}
