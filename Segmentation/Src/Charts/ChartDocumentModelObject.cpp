#include "Charts/ChartDocumentModelObject.h"

#include "Platform/Tools/SelfRegister.h"

namespace Velmora {

static Quillon::CSelfRegisterListNode chartObjectIds;

CChartDocumentModelObject::CChartDocumentModelObject(const Vtl::CPtr<CChart>& chart, const CPagePtr& source)
    : CDocumentModelObject(DMOT_Chart, chartObjectIds.GenerateId(), source), chart(chart)
{
}

Vtl::CPtr<CChartDocumentModelObject> CChartDocumentModelObject::CreateFromChart(
    const Vtl::CPtr<CChart>& chart, const CPagePtr& source)
{
    return new CChartDocumentModelObject(chart, source);
}

Vtl::CPtr<CChartDocumentModelObject> CChartDocumentModelObject::Clone() const
{
    const auto clone = CreateFromChart(chart, GetSource());
    clone->texts = texts;
    for (const TCaptionSide side : AllCaptionSides) {
        if (HasCaption(side))
            clone->SetCaption(GetCaption(side), side);
    }
    clone->Update();
    return clone;
}

void CChartDocumentModelObject::Update()
{
    SetRect(chart->GetRect() | GetCaptionsRect());
    quality = chart->GetQuality();
}

}
