#include "Platform/Vantle/Object.h"

#include "Platform/Vantle/Archive.h"

#include <sstream>

namespace Vtl {

void IObject::Serialize(CArchive&)
{
    GenerateInternalError(__FILE__, __LINE__);
}

void IObject::CopyFrom(const IObject&)
{
    GenerateInternalError(__FILE__, __LINE__);
}

bool CallInterlockedWeakIncrement(const IObject& object)
{
    int count = object.refCount;
    while (count != 0) {
        if (object.refCount.compare_exchange_weak(count, count + 1))
            return true;
    }
    return false;
}

void CopyObject(const IObject& from, IObject& to)
{
    to.CopyFrom(from);
}

bool IsEqualBySerialization(const IObject& a, const IObject& b)
{
    const auto write = [](const IObject& object) {
        std::ostringstream stream;
        CArchive archive(stream, u"IsEqualBySerialization");
        const_cast<IObject&>(object).Serialize(archive); // storing leaves the object as it is
        return std::move(stream).str();
    };
    return write(a) == write(b);
}

}
