#include "Platform/Document/TextOrientation.h"

#include "Platform/Vantle/Registry.h"

namespace Corvaine {

static const Vtl::CClassRegistrar<ITextOrientation> registrar(u"Corvaine.TextOrientation");

// Quarter turns clockwise of each rotation, and the rotation of so many quarter turns: the same exchange both ways.
static constexpr TRotationType quarterTurns[] = {RT_None, RT_Clockwise, RT_UpsideDown, RT_CounterClockwise};

TRotationType CombineRotations(int a, int b)
{
    Vtl::CheckInternal(RT_None <= a && a <= RT_UpsideDown && RT_None <= b && b <= RT_UpsideDown);
    return quarterTurns[(quarterTurns[a] + quarterTurns[b]) % 4];
}

TRotationType MirrorRotation(int a)
{
    Vtl::CheckInternal(RT_Unknown <= a && a <= RT_UpsideDown);
    return a == RT_Clockwise ? RT_CounterClockwise : a == RT_CounterClockwise ? RT_Clockwise : TRotationType(a);
}

bool ITextOrientation::operator==(const ITextOrientation& other) const
{
    return Rotation == other.Rotation && Reflection == other.Reflection && Direction == other.Direction;
}

Vtl::CPtr<ITextOrientation> ITextOrientation::Clone() const
{
    return new ITextOrientation(*this);
}

void ITextOrientation::CopyFrom(const Vtl::IObject& other)
{
    *this = *Vtl::CheckedCast<ITextOrientation>(&other);
}

}
