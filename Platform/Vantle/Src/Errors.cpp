#include "Platform/Vantle/Errors.h"

#include <iostream>
#include <memory>

namespace Vtl {

const CError ERR_BAD_ARCHIVE{u"ERR_BAD_ARCHIVE"};
const CError ERR_UNKNOWN_CLASS{u"ERR_UNKNOWN_CLASS"};
const CError ERR_MODULE{u"ERR_MODULE"};

CException::CException(
    const CUnicodeString& name, const CUnicodeString& text1, const CUnicodeString& text2, const CUnicodeString& text3)
    : Name(name), Texts{text1, text2, text3}
{
}

CException::~CException() = default;

void GenerateInternalError(const char* source, int line)
{
    const std::string_view path = source;
    throw new CException(u"InternalError", FromUtf8(path.substr(path.rfind('/') + 1)), UnicodeStr(line));
}

void GenerateCheck(
    const CError& error, const CUnicodeString& text1, const CUnicodeString& text2, const CUnicodeString& text3)
{
    throw new CException(error.Name, text1, text2, text3);
}

void ThrowMemoryException()
{
    throw new CException(u"MemoryException");
}

void ProcessException(CException* exception) noexcept
{
    const std::unique_ptr<CException> owned(exception);
    CUnicodeString line = exception->Name;
    for (const CUnicodeString& text : exception->Texts) {
        if (!text.empty())
            line += u' ' + text;
    }
    Trace(line);
}

void Trace(const CUnicodeString& text) noexcept
{
    std::cerr << ToUtf8(text) + '\n';
}

}
