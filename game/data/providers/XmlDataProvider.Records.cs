using System.Collections;
using System.Globalization;
using System.Text;
using System.Xml.Linq;

namespace Orvane.Data;

/// <summary>
/// Records as elements. Each member is an element of its name: with a text for a plain value, with its members for a record,
/// with an element for each item, named after the item's type, for a list or an array.
/// </summary>
public partial class XmlDataProvider
{
    /// <summary>The element that gathers the records of a type: "Players" for Player.</summary>
    public static XElement getGroup(Type type, XElement parent) => ElementOf(parent, $"{type.Name}s");

    public static void CreateElement(RecordMember property, object record, XElement parent)
    {
        if (property.IsWritten && property.Get(record) is { } value) parent.Add(Filled(new XElement(property.Name), value));
    }

    /// <summary>Brings the member's element up to date; it need not be there yet.</summary>
    public static void UpdateElement(RecordMember property, object record, XElement parent)
    {
        if (property.IsWritten && property.Get(record) is { } value) Filled(ElementOf(parent, property.Name), value);
        else parent.Element(property.Name)?.Remove();
    }

    /// <summary>Reads the member from its element. False when there is none: the record then keeps what it has.</summary>
    public static bool RetrieveElement(RecordMember property, object record, XElement? parent)
    {
        if (parent?.Elements(property.Name).SingleOrDefault() is not { } element) return false;
        property.Set(record, Read(property.Type, element));
        return true;
    }

    private static XElement ElementOf(XElement parent, string name)
    {
        if (parent.Element(name) is { } held) return held;
        var element = new XElement(name);
        parent.Add(element);
        return element;
    }

    private static XElement Filled(XElement element, object value)
    {
        if (value is string text) element.Value = WithoutHalves(text);
        else if (IsPlain(value.GetType())) element.SetValue(value);
        else if (value is IList items) element.ReplaceNodes(items.Cast<object>().Select(item => Filled(new XElement(item.GetType().Name), item)));
        else
            foreach (var member in RecordMember.AllOf(value.GetType()).Values) UpdateElement(member, value, element);
        return element;
    }

    private static object Read(Type type, XElement element)
    {
        if (type.IsEnum) return Enum.Parse(type, element.Value);
        if (IsPlain(type)) return Convert.ChangeType(element.Value, type, CultureInfo.InvariantCulture);
        if (type.IsArray) return ReadItems(type.GetElementType()!, element);
        if (type.IsGenericType) return Activator.CreateInstance(type, ReadItems(type.GenericTypeArguments[0], element))!;
        var record = Activator.CreateInstance(type)!;
        foreach (var member in RecordMember.AllOf(type).Values) RetrieveElement(member, record, element);
        return record;
    }

    private static Array ReadItems(Type itemType, XElement element)
    {
        var items = element.Elements(itemType.Name).Select(item => Read(itemType, item)).ToArray();
        var array = Array.CreateInstance(itemType, items.Length);
        Array.Copy(items, array, items.Length);
        return array;
    }

    /// <summary>A typed name can end in half an emoji, which no file takes.</summary>
    private static string WithoutHalves(string text) => Encoding.UTF8.GetString(Encoding.UTF8.GetBytes(text));

    private static bool IsPlain(Type type) => Type.GetTypeCode(type) != TypeCode.Object;
}
