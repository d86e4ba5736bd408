/** The access rules that the suite's server runs with. "open" is for everybody who is signed in. */
export const databaseRules = `{
  "rules": {
    "open": {
      ".read": "auth != null",
      ".write": "auth != null",
      "people": { ".indexOn": ["age", "name"] },
      "$space": { "$list": { ".indexOn": ["age", "name", ".value"] } }
    },
    "own": { "$uid": { ".read": "auth.uid === $uid", ".write": "auth.uid === $uid" } },
    "rooms": {
      "$room": {
        ".read": "data.child('guests/' + auth.uid).val() === true",
        ".write": "auth != null"
      }
    }
  }
}`;

export const firestoreRules = `rules_version = '2';
service cloud.firestore {
  match /databases/{database}/documents {
    match /open/{rest=**} {
      allow read, write: if request.auth != null;
    }
    match /own/{uid}/{rest=**} {
      allow read, write: if request.auth != null && request.auth.uid == uid;
    }
    match /guests/{room}/people/{uid} {
      allow read, write: if request.auth != null;
    }
    match /rooms/{room}/{rest=**} {
      allow read: if request.auth != null && exists(/databases/$(database)/documents/guests/$(room)/people/$(request.auth.uid));
      allow write: if request.auth != null;
    }
  }
}`;

export const storageRules = `rules_version = '2';
service firebase.storage {
  match /b/{bucket}/o {
    match /open/{rest=**} {
      allow read, write: if request.auth != null;
    }
    match /small/{name} {
      allow read: if request.auth != null;
      allow create: if request.auth != null && request.resource.size < 1024 && request.resource.contentType.matches('image/.*');
    }
  }
}`;
