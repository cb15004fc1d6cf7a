using System.Collections;
using System.Globalization;
using System.Text;
using System.Xml.Linq;

namespace Orvane.Data;

/// <summary>
/// Converts records to XML. Each member becomes an element with the member's name. The element contains the text of a plain value, the
/// members of a record, or one element for each item of a list or array. Elements of items are named after the item's type.
/// </summary>
public partial class XmlDataProvider
{
    /// <summary>Returns the element that contains all records of a type, such as "Players" for Player.</summary>
    public static XElement getGroup(Type type, XElement parent) => ElementOf(parent, $"{type.Name}s");

    public static void CreateElement(RecordMember property, object record, XElement parent)
    {
        if (property.IsWritten && property.Get(record) is { } value) parent.Add(FillElement(new XElement(property.Name), value));
    }

    /// <summary>Writes the member to its element, which is created if necessary. If the member is null, removes the element.</summary>
    public static void UpdateElement(RecordMember property, object record, XElement parent)
    {
        if (property.IsWritten && property.Get(record) is { } value) FillElement(ElementOf(parent, property.Name), value);
        else parent.Element(property.Name)?.Remove();
    }

    /// <summary>Reads the member from its element. Without one, returns false and leaves the record as it is.</summary>
    public static bool RetrieveElement(RecordMember property, object record, XElement? parent)
    {
        if (parent?.Elements(property.Name).SingleOrDefault() is not { } element) return false;
        property.Set(record, Read(property.Type, element));
        return true;
    }

    private static XElement ElementOf(XElement parent, string name)
    {
        if (parent.Element(name) is { } existing) return existing;
        var element = new XElement(name);
        parent.Add(element);
        return element;
    }

    private static XElement FillElement(XElement element, object value)
    {
        if (value is string text) element.Value = WithoutBrokenSurrogates(text);
        else if (IsPlain(value.GetType())) element.SetValue(value);
        else if (value is IList items)
            element.ReplaceNodes(items.Cast<object>().Select(item => FillElement(new XElement(item.GetType().Name), item)));
        else
            foreach (var member in RecordMember.GetMembers(value.GetType()).Values) UpdateElement(member, value, element);
        return element;
    }

    private static object Read(Type type, XElement element)
    {
        if (type.IsEnum) return Enum.Parse(type, element.Value);
        if (IsPlain(type)) return Convert.ChangeType(element.Value, type, CultureInfo.InvariantCulture);
        if (type.IsArray) return ReadItems(type.GetElementType()!, element);
        if (type.IsGenericType) return Activator.CreateInstance(type, ReadItems(type.GenericTypeArguments[0], element))!;
        var record = Activator.CreateInstance(type)!;
        foreach (var member in RecordMember.GetMembers(type).Values) RetrieveElement(member, record, element);
        return record;
    }

    private static Array ReadItems(Type itemType, XElement element)
    {
        var items = element.Elements(itemType.Name).Select(item => Read(itemType, item)).ToArray();
        var array = Array.CreateInstance(itemType, items.Length);
        Array.Copy(items, array, items.Length);
        return array;
    }

    /// <summary>Replaces halves of surrogate pairs, which can't be saved. A typed name can end in half an emoji.</summary>
    private static string WithoutBrokenSurrogates(string text) => Encoding.UTF8.GetString(Encoding.UTF8.GetBytes(text));

    private static bool IsPlain(Type type) => Type.GetTypeCode(type) != TypeCode.Object;
}
