using System.Collections;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Hitline.Engine;

/// <summary>
/// Copies a tree with all its settings and the helper objects of its components. References to nodes and components inside
/// the tree lead to their copies, also in lists, callbacks and variables that callbacks have captured. Objects outside the
/// tree, and those marked as <see cref="IShared"/>, aren't copied.
/// </summary>
sealed class Copier
{
    static readonly Dictionary<Type, FieldInfo[]> fieldsOfType = [];
    static readonly Dictionary<Assembly, bool> layers = new() { [typeof(Node).Assembly] = true };
    static readonly Func<object, object> cloneShallow = (Func<object, object>)typeof(object)
        .GetMethod("MemberwiseClone", BindingFlags.Instance | BindingFlags.NonPublic)!
        .CreateDelegate(typeof(Func<object, object>));

    readonly Dictionary<object, object> copies = new(ReferenceEqualityComparer.Instance);

    internal static Node Copy(Node template)
    {
        var copier = new Copier();
        var copy = copier.CopyTree(template, null);
        copier.Redirect(template);
        return copy;
    }

    Node CopyTree(Node source, Node? parent)
    {
        var copy = source.CopyAlone(parent);
        copies[source] = copy;
        foreach (var component in source.Components)
            copies[component] = copy.TakeCopy(component);
        foreach (var child in source.Children) CopyTree(child, copy);
        return copy;
    }

    void Redirect(Node source)
    {
        foreach (var component in source.Components) RedirectFields(copies[component]);
        foreach (var child in source.Children) Redirect(child);
    }

    void RedirectFields(object copy)
    {
        foreach (var field in FieldsOf(copy.GetType()))
        {
            var value = field.GetValue(copy);
            var redirected = Redirected(value);
            if (!ReferenceEquals(value, redirected)) field.SetValue(copy, redirected);
        }
    }

    object? Redirected(object? value)
    {
        if (value is null or string) return value;
        if (copies.TryGetValue(value, out var known)) return known;
        return value switch
        {
            EngineObject => value,
            Delegate callback => RedirectCallback(callback),
            Array array => RedirectArray(array),
            IDictionary dictionary => RedirectDictionary(dictionary),
            IEnumerable set when IsHashSet(value.GetType()) => RedirectSet(set),
            _ when IsCopied(value.GetType()) => RedirectObject(value),
            _ => value,
        };
    }

    object RedirectObject(object value)
    {
        var copy = cloneShallow(value);
        if (!value.GetType().IsValueType) copies[value] = copy;
        RedirectFields(copy);
        return copy;
    }

    object RedirectArray(Array array)
    {
        var copy = (Array)array.Clone();
        copies[array] = copy;
        if (!CanHoldReferences(array.GetType().GetElementType()!)) return copy;
        for (var i = 0; i < copy.Length; i++) copy.SetValue(Redirected(array.GetValue(i)), i);
        return copy;
    }

    // Collections that find their entries by hash have to be filled again.
    object RedirectDictionary(IDictionary dictionary)
    {
        var copy = (IDictionary)EmptyLike(dictionary);
        foreach (DictionaryEntry entry in dictionary) copy.Add(Redirected(entry.Key)!, Redirected(entry.Value));
        return copy;
    }

    object RedirectSet(IEnumerable set)
    {
        var copy = EmptyLike(set);
        var add = set.GetType().GetMethod(nameof(HashSet<>.Add))!;
        foreach (var item in set) add.Invoke(copy, [Redirected(item)]);
        return copy;
    }

    object EmptyLike(object collection)
    {
        var type = collection.GetType();
        return copies[collection] = Activator.CreateInstance(type, type.GetProperty("Comparer")!.GetValue(collection))!;
    }

    Delegate RedirectCallback(Delegate callback) =>
        Delegate.Combine([.. callback.GetInvocationList().Select(RedirectSingle)])!;

    Delegate RedirectSingle(Delegate single)
    {
        var target = Redirected(single.Target);
        if (ReferenceEquals(target, single.Target)) return single;
        return Delegate.CreateDelegate(single.GetType(), target, single.Method);
    }

    static bool IsHashSet(Type type) => type.IsGenericType && type.GetGenericTypeDefinition() == typeof(HashSet<>);

    static bool IsCopied(Type type)
    {
        if (type.IsValueType || type.Namespace == "System.Collections.Generic") return true;
        if (!KnowsScenes(type.Assembly) || type.IsAssignableTo(typeof(IShared)) || IsRecord(type)) return false;
        // A lambda that has captured nothing has no state
        return !type.IsDefined(typeof(CompilerGeneratedAttribute)) || FieldsOf(type).Length > 0;
    }

    static bool KnowsScenes(Assembly layer)
    {
        if (layers.TryGetValue(layer, out var known)) return known;
        var engine = typeof(Node).Assembly.GetName().Name;
        return layers[layer] = Array.Exists(layer.GetReferencedAssemblies(), name => name.Name == engine);
    }

    static bool IsRecord(Type type) => type.GetMethod("<Clone>$") is not null;

    static bool CanHoldReferences(Type type) =>
        !type.IsPrimitive && !type.IsEnum && type != typeof(string)
        && (!type.IsValueType || FieldsOf(type).Length > 0);

    static FieldInfo[] FieldsOf(Type type)
    {
        if (fieldsOfType.TryGetValue(type, out var fields)) return fields;
        fieldsOfType[type] = []; // ends the recursion for a type that contains itself
        var found = new List<FieldInfo>();
        for (var level = type; level is not null && level != typeof(Component) && level != typeof(object); level = level.BaseType)
            found.AddRange(level
                .GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)
                .Where(field => CanHoldReferences(field.FieldType)));
        return fieldsOfType[type] = [.. found];
    }
}

public sealed partial class Node
{
    /// <summary>
    /// Copies the whole tree to a parent or to the active scene. If the copy is active there,
    /// <see cref="Component.OnCreate"/> and <see cref="Component.OnShow"/> have run when this call returns.
    /// </summary>
    /// <param name="hidden">Whether the copy is switched off, even if the template isn't.</param>
    public Node Copy(Node? parent = null, bool hidden = false)
    {
        var copy = Copier.Copy(this);
        if (hidden) copy.active = false;
        copy.SetParent(parent ?? Scenes.Root, keepWorldTransform: false);
        return copy;
    }

    internal Node CopyAlone(Node? parent)
    {
        var copy = new Node(Name)
        {
            Tag = Tag, Layer = Layer, active = active, position = position, scale = scale, rotation = rotation,
        };
        copy.Area = Area?.CopyFor(copy);
        if (parent is null) return copy;
        copy.Parent = parent;
        parent.children.Add(copy);
        return copy;
    }

    internal Component TakeCopy(Component component)
    {
        var copy = component.CopyFor(this);
        Take(copy);
        return copy;
    }
}
